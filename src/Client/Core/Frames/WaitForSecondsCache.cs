/// <summary>Caches waits for routines that pause repeatedly for the same time.</summary>
public static class WaitForSecondsCache
{
    const int cacheSize = 64;
    const int fractionalPartMultiplicand = 100;

    /// <summary>Ordered by last use, oldest first.</summary>
    static readonly OrderedDictionary<int, Wait> cache = new(cacheSize);

    /// <summary>Times within the same hundredth of a second share a wait.</summary>
    public static Wait Wait(float waitingTime)
    {
        int key = (int)(waitingTime * fractionalPartMultiplicand);
        if (!cache.Remove(key, out var wait)) wait = Platform.Wait.Seconds(waitingTime);
        if (cache.Count == cacheSize) cache.RemoveAt(0);

        // Since the entry was removed above, this moves it to the end.
        cache[key] = wait;
        return wait;
    }
}
