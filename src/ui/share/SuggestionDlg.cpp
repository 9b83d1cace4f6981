// FIRST CUT
#include "ui/share/SuggestionDlg.h"

CSuggestionDlg::CSuggestionDlg(QWidget* parent) : QDialog(parent) {}

void CSuggestionDlg::initInterface() {}
