<?xml version="1.0" encoding="utf-8"?>
<!DOCTYPE TS>
<TS version="2.1" language="en">
<context>
    <name>CMainWindow</name>
    <message><source>Tessaly</source><translation>Solvane</translation></message>
</context>
</TS>
