namespace LocalServer;

/// <summary>Lets dictionaries be used as counters.</summary>
static class Counting
{
    extension<TKey, TNumber>(Dictionary<TKey, TNumber> counts) where TKey : notnull where TNumber : INumber<TNumber>
    {
        /// <summary>A missing key counts as 0.</summary>
        public void Increase(TKey key, TNumber by) => counts[key] = counts.GetValueOrDefault(key, TNumber.Zero) + by;

        public void Increase(TKey key) => counts.Increase(key, TNumber.One);
    }
}
