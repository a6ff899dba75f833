namespace GameEngine;

/// <summary>Numbers one family of objects; no id comes twice.</summary>
public sealed class Id(ulong start)
{
    ulong currentId = start;

    public ulong generateNewId(byte sign = 0) => currentId++;
}
