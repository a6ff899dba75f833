using Game.Sprite;
using LevelGameData = Game.Data.LevelGameData;

namespace Game.Fight.Buff;

/// <summary>
/// The ice around a soldier, as strong as the bar on it says. On the soldier who has frozen first a finger shows that taps break it.
/// </summary>
public sealed class IceBlock : Component
{
    const string Template = "Models/Field/ice_block.template";

    /// <summary>In the order in which they froze.</summary>
    static readonly List<IceBlock> frozen = [];

    public Slider bar;
    public SceneObject finger;

    /// <summary>Whoever has been frozen before keeps his ice, out of sight.</summary>
    public static IceBlock? Around(TActor actor)
    {
        if (actor.sceneObject.FindBelow<IceBlock>(inactive: true).Alive is not { } melted)
            return Content.Load<SceneObject>(Template)?.Clone(actor.sceneObject).Get<IceBlock>();

        melted.SceneObject.Active = true;
        return melted;
    }

    public void Show(float share)
    {
        bar.Value = share;
        PointAtFirst();
    }

    protected override void OnEnable() => frozen.Add(this);

    protected override void OnDisable()
    {
        frozen.Remove(this);
        PointAtFirst();
    }

    /// <summary>Points a finger at the first block, in the stages that teach this. It goes with the first tap.</summary>
    static void PointAtFirst()
    {
        int stage = LevelGameData.I.CurrGameLevel;
        bool isTaught = stage >= MetaConfig.FreezeManualGuide[0] && stage <= MetaConfig.FreezeManualGuide[1];
        foreach (var block in frozen)
            block.finger.Alive?.Active = isTaught && block == frozen[0] && block.bar.Value >= 1;
    }
}
