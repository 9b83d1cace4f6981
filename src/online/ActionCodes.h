#pragma once

namespace online {

/// The usage codes. A "first" code begins a run that an index or an id is added to.
enum EActionCode : int {
    kActionUnknown = 0,
    kActionFirstFormat = 101,
    kActionFirstImageSize = 201,
    kActionFirstEffect = 300,
    kActionFirstFrame = 600,
    kActionFirstRawOperator = 701,
    kActionMergeOfTwo = 800,
    kActionMergeOfFew = 801,
    kActionMergeOfSixToNine = 802,
    kActionMergeOfTenOrMore = 803,
    kActionFirstMergeFormat = 810,
    kActionFirstMergeSize = 850,
    kActionAntiGhost = 860,
    kActionFirstHdrOperator = 870,
    kActionShiftSecondCircle = 900,
    kActionShiftVerticalLine = 901,
    kActionShiftHorizontalLine = 902,
    kActionShiftCircle = 903,
    kActionFirstTemplate = 910,
    kActionFirstCollageColor = 990,
};

} // namespace online
