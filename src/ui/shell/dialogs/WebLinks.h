#pragma once

/// The pages that open in the user's browser. Their hosts are settings in config/version.cfg; where the one for a
/// help page is empty, the user guide that lies beside the program opens instead.
namespace weblinks {

enum class EPage { Home, Tutorial, MicroBlog, MobileApp };

/// False for a page that has no address and no stand-in in the user guide.
bool isAvailable(EPage page);
void open(EPage page);
inline void openHomePage()
{
    open(EPage::Home);
}

/// The help for a `ZOR::E_TOOL_PAGE`. Any other number opens nothing.
void openHelp(int toolPage);

} // namespace weblinks
