/// <summary>Shared waits for routines that pause for the same times again and again.</summary>
public static class WaitForSecondsCache
{
    const int cacheSize = 64;
    const int fractionalPartMultiplicand = 100;

    /// <summary>The least recently used comes first.</summary>
    static readonly OrderedDictionary<int, Wait> cache = new(cacheSize);

    /// <summary>Times within the same hundredth of a second share the wait that was asked for first.</summary>
    public static Wait Wait(float waitingTime)
    {
        int key = (int)(waitingTime * fractionalPartMultiplicand);
        if (!cache.Remove(key, out var wait)) wait = Platform.Wait.Seconds(waitingTime);
        if (cache.Count == cacheSize) cache.RemoveAt(0);

        // What was taken out above stands last now.
        cache[key] = wait;
        return wait;
    }
}
