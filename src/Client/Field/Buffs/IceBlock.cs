using Game.Sprite;
using LevelGameData = Game.Data.LevelGameData;

namespace Game.Fight.Buff;

/// <summary>
/// The ice around a frozen soldier, with a bar for its strength. A finger on the first one shows the player that tapping breaks it.
/// </summary>
public sealed class IceBlock : Component
{
    const string Template = "Models/Field/ice_block.template";

    /// <summary>All active blocks, in the order in which they appeared.</summary>
    static readonly List<IceBlock> frozen = [];

    public Slider bar;
    public SceneObject finger;

    /// <summary>Returns the ice for an actor. It is created once, and hidden while the actor isn't frozen.</summary>
    public static IceBlock? GetOrCreate(TActor actor)
    {
        if (actor.sceneObject.FindBelow<IceBlock>(inactive: true).Alive is not { } melted)
            return Content.Load<SceneObject>(Template)?.Clone(actor.sceneObject).Get<IceBlock>();

        melted.SceneObject.Active = true;
        return melted;
    }

    public void Show(float share)
    {
        bar.Value = share;
        UpdateFinger();
    }

    protected override void OnEnable() => frozen.Add(this);

    protected override void OnDisable()
    {
        frozen.Remove(this);
        UpdateFinger();
    }

    /// <summary>
    /// Shows the finger on the first block until the block is damaged, but only in the stages that teach how to break ice.
    /// </summary>
    static void UpdateFinger()
    {
        int stage = LevelGameData.I.CurrGameLevel;
        bool isTaught = stage >= MetaConfig.FreezeManualGuide[0] && stage <= MetaConfig.FreezeManualGuide[1];
        foreach (var block in frozen)
            block.finger.Alive?.Active = isTaught && block == frozen[0] && block.bar.Value >= 1;
    }
}
