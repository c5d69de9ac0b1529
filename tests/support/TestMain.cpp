/*
 * Runs all tests, and in brief mode replaces GoogleTest's printer with one that reports failures
 * only. That printer sends stdout and stderr to a temporary file, which is emptied before each
 * test, and writes its own report to a copy of the original stdout. A sanitizer's death callback
 * reports the running test if the program dies.
 */
#include <fcntl.h>
#include <fmt/format.h>
#include <gmock/gmock.h>
#include <sanitizer/common_interface_defs.h>
#include <unistd.h>

#include <cstdio>
#include <iostream>
#include <string>
#include <string_view>

namespace {

// Prints nothing about tests that pass. For one that fails, it prints the name, then each failure with its file and
// line, and then the output of the test itself.
class FailurePrinter final : public testing::EmptyTestEventListener {
public:
    FailurePrinter() {
        // Appending matters because the file is truncated between tests. Otherwise, after 300
        // bytes of output, the next test would write at offset 300 and leave zeros before it. The
        // members are already initialized here, so terminal_ was copied before stdout is
        // redirected.
        fcntl(output_, F_SETFL, O_APPEND);
        dup2(output_, STDOUT_FILENO);
        dup2(output_, STDERR_FILENO);
    }

    // For when a sanitizer or a signal ends the program. There may be no memory left.
    void PrintCrash() {
        if (!test_) return;
        PrintFailures("The program crashed in this test, and left out those after it.\n");
        PrintCounts();
    }

private:
    void OnTestStart(const testing::TestInfo& test) override {
        // Text still in buffers belongs to the previous test and must reach the file before it is
        // emptied.
        FlushOutput();
        (void)!ftruncate(output_, 0);
        failures_.clear();
        test_ = &test;
    }

    void OnTestPartResult(const testing::TestPartResult& result) override {
        if (!result.failed()) return;
        // An exception that escapes a test is reported without a file name, so the place of the
        // test itself is used.
        const bool isException = !result.file_name() && test_;
        failures_ += fmt::format("{}:{}: {}\n", isException ? test_->file() : result.file_name(),
                                 isException ? test_->line() : result.line_number(), result.message());
    }

    void OnTestEnd(const testing::TestInfo& test) override {
        if (test.result()->Failed()) {
            PrintFailures("");
        } else {
            ++(test.result()->Skipped() ? skipped_ : passed_);
        }
        // A crash between tests is then not blamed on the one that has ended.
        test_ = nullptr;
    }

    // What follows is the search for leaks.
    void OnTestProgramEnd(const testing::UnitTest&) override {
        PrintCounts();
        FlushOutput();
        dup2(terminal_, STDOUT_FILENO);
        dup2(terminal_, STDERR_FILENO);
        // A leak belongs to no test, so it gets a line of its own after the counts already
        // printed.
        __sanitizer_set_death_callback([] { dprintf(STDOUT_FILENO, "0 passed, 1 failed, 0 skipped\n"); });
    }

    // Counts the failure itself, so that PrintCrash includes the crashed test in its totals. The
    // output is copied through a fixed buffer: 10000 bytes take reads of 4096, 4096 and 1808.
    void PrintFailures(const char* crash) {
        ++failed_;
        for (const char* text :
             {"\nFAILED ", test_->test_suite_name(), ".", test_->name(), "\n", failures_.c_str(), crash}) {
            Print(text);
        }
        FlushOutput();
        char buffer[4096];
        off_t position = 0;
        for (ssize_t size; (size = pread(output_, buffer, sizeof buffer, position)) > 0; position += size) {
            Print({buffer, static_cast<std::size_t>(size)});
        }
    }

    void PrintCounts() {
        char text[80];
        std::snprintf(text, sizeof text, "%d passed, %d failed, %d skipped\n", passed_, failed_, skipped_);
        Print(text);
    }

    void Print(std::string_view text) { (void)!write(terminal_, text.data(), text.size()); }

    static void FlushOutput() {
        std::cout.flush();
        std::fflush(nullptr);
    }

    int terminal_ = dup(STDOUT_FILENO);
    int output_ = fileno(std::tmpfile());  // of the current test
    const testing::TestInfo* test_ = nullptr;
    std::string failures_;
    int passed_ = 0, failed_ = 0, skipped_ = 0;
};

}  // namespace

int main(int count, char** arguments) {
    testing::InitGoogleMock(&count, arguments);
    if (GTEST_FLAG_GET(brief)) {
        static auto* const printer = new FailurePrinter;
        auto& listeners = testing::UnitTest::GetInstance()->listeners();
        // Release gives up ownership, so the old printer has to be deleted here.
        delete listeners.Release(listeners.default_result_printer());
        listeners.Append(printer);
        __sanitizer_set_death_callback([] { printer->PrintCrash(); });
    }
    return RUN_ALL_TESTS();
}
