namespace Skeln.Inject;

public static class InjectObject
{
    /// <summary>Hook for patches, called when an object is instantiated.</summary>
    public static T OnInstantiate<T>(T obj)
    {
        Log.Info($"InjectObject OnInstantiate {obj}");
        return obj;
    }
}
