namespace GameEngine;

/// <summary>Numbers one family of objects; no id comes twice.</summary>
public sealed class Id(ulong start)
{
    ulong mCurrentId = start;

    public ulong generateNewId(byte sign = 0) => mCurrentId++;
}
