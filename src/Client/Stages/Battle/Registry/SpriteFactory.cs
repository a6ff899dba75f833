namespace Dizi.Game.Sprite;

public static class SpriteFactory
{
    /// <summary>An active unit with this data and its model, reused if one of the kind is idle. Null for data without a camp.</summary>
    /// <param name="addQueue">Loads the model later, when a frame has time.</param>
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
