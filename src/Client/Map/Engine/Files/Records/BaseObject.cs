namespace Skeln.Map.config;

/// <summary>
/// A record with an id. Those read from a file can be found by their id until the map has been built. If two have the same id, the first
/// one is found.
/// </summary>
public abstract class BaseObject
{
    static readonly Dictionary<int, BaseObject> allObjects = [];

    public int id;

    public static BaseObject? FindObject(int id) => allObjects.GetValueOrDefault(id);

    public static void Clear() => allObjects.Clear();

    public void SetID(int newId)
    {
        allObjects.TryAdd(newId, this);
        id = newId;
    }
}

public abstract class NamedObject : BaseObject
{
    public string name = "";
}
