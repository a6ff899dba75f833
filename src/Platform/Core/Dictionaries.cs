namespace Platform;

/// <summary>Common operations on dictionaries.</summary>
public static class Dictionaries
{
    extension<TKey, TValue>(Dictionary<TKey, TValue> all) where TKey : notnull
    {
        /// <summary>Returns the value of the key, and creates it if there is none.</summary>
        public TValue GetOrAdd(TKey key, Func<TKey, TValue> create)
        {
            if (all.TryGetValue(key, out var existing)) return existing;

            var created = create(key);
            all[key] = created;
            return created;
        }

        /// <summary>Removes all matching entries. Unlike a list, a dictionary allows removals during the enumeration.</summary>
        public void RemoveWhere(Func<TKey, TValue, bool> fits)
        {
            foreach (var (key, value) in all)
                if (fits(key, value)) all.Remove(key);
        }
    }

    extension<TKey, TValue>(Dictionary<TKey, TValue> all) where TKey : notnull where TValue : new()
    {
        /// <summary>Returns the value of the key, and creates an empty one if there is none.</summary>
        public TValue GetOrAdd(TKey key) => all.GetOrAdd(key, static _ => new());
    }
}
