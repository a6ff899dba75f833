using System.Numerics;

namespace LocalServer;

/// <summary>Lets dictionaries count.</summary>
static class Counting
{
    extension<TKey, TNumber>(Dictionary<TKey, TNumber> counts) where TKey : notnull where TNumber : INumber<TNumber>
    {
        /// <summary>What isn't there yet counts from 0.</summary>
        public void Increase(TKey key, TNumber by) => counts[key] = counts.GetValueOrDefault(key, TNumber.Zero) + by;

        public void Increase(TKey key) => counts.Increase(key, TNumber.One);
    }
}
