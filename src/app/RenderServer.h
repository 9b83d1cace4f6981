#pragma once

class QObject;
class QProcess;

/// Launchers for "Renderhive.exe" beside the program. It is not part of Solvane; without it, large merges run in
/// this process. Each process ends with its `owner`.

QProcess* startRenderServer(QObject* owner);

/// These two tell the user when the server does not start. The program starts neither.
QProcess* startBatchServer(QObject* owner);
QProcess* startIconServer(QObject* owner);
