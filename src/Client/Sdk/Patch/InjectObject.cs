namespace Skeln.Inject;

public static class InjectObject
{
    /// <summary>A place where a patch can step in when an object is made.</summary>
    public static T OnInstantiate<T>(T obj)
    {
        Log.Info($"InjectObject OnInstantiate {obj}");
        return obj;
    }
}
