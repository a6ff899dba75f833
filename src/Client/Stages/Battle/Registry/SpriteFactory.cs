namespace Dizi.Game.Sprite;

public static class SpriteFactory
{
    /// <summary>
    /// Returns an active unit with this data and its model. Reuses an idle one if possible. Returns null for data without a camp.
    /// </summary>
    /// <param name="addQueue">Whether to load the model later instead of immediately.</param>
    public static T? CreateSprite<T>(SpriteData data, bool addQueue = false) where T : TActor, new()
    {
        if (SpriteManager.I.CreateSprite<T>(data) is not { } unit) return null;

        unit.Init(data);
        if (addQueue)
            NTimer.CountDown(0, () => OnSpriteStartup(unit));
        else
            unit.Startup();
        return unit;
    }

    static void OnSpriteStartup(TActor unit)
    {
        if (!unit.IsDestroy) unit.Startup();
    }
}
