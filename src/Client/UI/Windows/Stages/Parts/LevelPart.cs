using Dizi.Game.Sprite.Fight;
using LevelGameData = Dizi.Game.Data.LevelGameData;

namespace Dizi.UI;

/// <summary>
/// A part of the level screen. After OnShown, <see cref="OnPreparing"/> is called or, if a fight is already in progress,
/// <see cref="OnFight"/>.
/// </summary>
public abstract class LevelPart(SceneObject? root) : WindowPart<UILevel>(root)
{
    protected bool IsSpecial => Window.IsSpecial;

    /// <summary>The stage to be fought. Once the last stage has been won, it can be repeated.</summary>
    protected static int Stage => LevelGameData.I.GameLevel;

    protected static GameLevel Level => GameLevelMgr.I.gameLevel;
    protected static SceneBattleManager Battle => SceneBattleManager.I;

    public virtual void OnPreparing() { }

    /// <summary>Called when the player starts the fight, before the leader of the enemies is announced.</summary>
    public virtual void OnStarting() { }

    /// <summary>Called when a fight becomes visible: when it starts, and when the player returns from another tab.</summary>
    public virtual void OnFight() { }

    /// <summary>
    /// Called every frame during a fight, except while it is paused. <see cref="UIWidgetBase.OnUpdate"/> is always called.
    /// </summary>
    public virtual void OnFightUpdate(float deltaTime) { }

    public virtual void OnPause() { }
}
