namespace Game.Config;

[Later("Level")]
public static class GameConfig
{
    /// <summary>From the gateway stage until the game has set up its managers.</summary>
    public static bool IsLoading;
}
