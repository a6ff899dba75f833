/*
 * Counts up from the start value: 100 gives 100, 101, 102.
 */
namespace GameEngine;

/// <summary>Generates consecutive ids.</summary>
public sealed class Id(ulong start)
{
    ulong currentId = start;

    public ulong generateNewId(byte sign = 0) => currentId++;
}
