namespace Skeln;

/// <summary>Notifies the platform when the game moves to the foreground or background.</summary>
public static class ForegroundChangeTool
{
    public static void OnForegroundChanged(bool foreground)
    {
        Log.Info("进入--------" + (foreground ? "前台" : "后台"));
        var change = foreground
            ? V3SDKManager.V3EventType.OnApplicationEnterForeground
            : V3SDKManager.V3EventType.OnApplicationEnterBackground;
        V3SDKManager.Instance.FireEvent(change);
    }
}
