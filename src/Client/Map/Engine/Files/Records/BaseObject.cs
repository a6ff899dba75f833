namespace Skeln.Map.config;

/// <summary>A record that others name by its id. The first one under an id keeps it until the map is built.</summary>
public abstract class BaseObject
{
    static readonly Dictionary<int, BaseObject> mAllObjects = [];

    public int id;

    public static BaseObject? FindObject(int id) => mAllObjects.GetValueOrDefault(id);

    public static void Clear() => mAllObjects.Clear();

    public void SetID(int newId)
    {
        mAllObjects.TryAdd(newId, this);
        id = newId;
    }
}

public abstract class NamedObject : BaseObject
{
    public string name = "";
}
