#include "engine/node/Node.h"

using namespace Qt::StringLiterals;

namespace ZOR {
namespace {

enum EMenuEntry { kLockEntry = 0, kUnlockEntry = 1 };

} // namespace

bool CNode::getObjectContextMenu(QVector<QString>& menu)
{
    menu.clear();
    if (getParent() && getParent()->isLocked())
        return false;
    if (isLocked())
        menu = {QString(), u"Unlock;:/images/unlock.svg"_s};
    else
        menu = {u"Lock;:/images/lock.svg"_s, QString()};
    return true;
}

void CNode::onObjectContextMenu(int index)
{
    if (index == kLockEntry || index == kUnlockEntry)
        m_pbLocked->set(index == kLockEntry);
}

} // namespace ZOR
