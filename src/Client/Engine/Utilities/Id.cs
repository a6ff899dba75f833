namespace GameEngine;

/// <summary>Generates unique ids for one kind of object.</summary>
public sealed class Id(ulong start)
{
    ulong currentId = start;

    public ulong generateNewId(byte sign = 0) => currentId++;
}
