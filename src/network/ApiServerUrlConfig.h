#pragma once

#include <string>

namespace Qarn {

// The addresses of the servers, without a slash at the end. All are empty for the server in the game itself.
struct ApiServerUrlConfig {
    std::string rootUrl, clansRootUrl, converterRootUrl;
    std::string proxyRootUrl, proxyClansRootUrl, proxyConverterRootUrl;  // used in China

    // One server that does everything.
    static ApiServerUrlConfig All(const std::string& url) { return {url, url, url, url, url, url}; }

    const std::string& RootUrl() const { return isInChina ? proxyRootUrl : rootUrl; }
    const std::string& ClansRootUrl() const { return isInChina ? proxyClansRootUrl : clansRootUrl; }
    const std::string& ConverterRootUrl() const { return isInChina ? proxyConverterRootUrl : converterRootUrl; }

    // True until the server has answered.
    bool isInChina = true;
};

}  // namespace Qarn
