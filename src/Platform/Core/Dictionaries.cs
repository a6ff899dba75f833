namespace Platform;

/// <summary>What we often do with dictionaries.</summary>
public static class Dictionaries
{
    extension<TKey, TValue>(Dictionary<TKey, TValue> all) where TKey : notnull
    {
        /// <summary>What belongs to the key. It is made when it is first asked for.</summary>
        public TValue GetOrAdd(TKey key, Func<TKey, TValue> make)
        {
            if (all.TryGetValue(key, out var known)) return known;

            var made = make(key);
            all[key] = made;
            return made;
        }

        /// <summary>Removes all entries that fit. Unlike a list, a dictionary may lose some while it is gone through.</summary>
        public void RemoveWhere(Func<TKey, TValue, bool> fits)
        {
            foreach (var (key, value) in all)
                if (fits(key, value)) all.Remove(key);
        }
    }

    extension<TKey, TValue>(Dictionary<TKey, TValue> all) where TKey : notnull where TValue : new()
    {
        /// <summary>What belongs to the key. It is made empty when it is first asked for.</summary>
        public TValue GetOrAdd(TKey key) => all.GetOrAdd(key, static _ => new());
    }
}
