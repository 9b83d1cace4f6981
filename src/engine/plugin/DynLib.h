#pragma once

#include "engine/IPEElement.h"

#include <QLibrary>

namespace ZOR {

/// One dynamic library. It is never closed, since objects of its classes may outlive it.
class CDynLib : public CIPEElement
{
public:
    CDynLib(QString name, CBase* base) : CIPEElement(base), m_sName(std::move(name)) {}

    const QString& getName() const { return m_sName; }
    /// Adds ".so" to a name that lacks it. A failure is logged.
    bool load();
    /// Null when the library does not export the function.
    template <typename Function>
    Function* getSymbol(const char* name)
    {
        return reinterpret_cast<Function*>(m_Library.resolve(name));
    }
    QString dynlibError() const { return m_Library.errorString(); }

private:
    QString m_sName;
    QLibrary m_Library;
};

} // namespace ZOR
