namespace Skeln.Inject;

public static class InjectObject
{
    /// <summary>Logs the object and returns it unchanged. For use by patches; the game itself never calls it.</summary>
    public static T OnInstantiate<T>(T obj)
    {
        Log.Info($"InjectObject OnInstantiate {obj}");
        return obj;
    }
}
