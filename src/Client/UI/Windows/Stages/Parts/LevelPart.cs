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

    /// <summary>The player's current stage, even in a special level. Once the last stage has been won, it can be repeated.</summary>
    protected static int Stage => LevelGameData.I.GameLevel;

    protected static GameLevel Level => GameLevelMgr.I.gameLevel;
    protected static SceneBattleManager Battle => SceneBattleManager.I;

    public virtual void OnPreparing() { }

    /// <summary>Called when a fight is started on this screen, before the leader of the enemies is announced.</summary>
    public virtual void OnStarting() { }

    /// <summary>Called when a fight becomes visible.</summary>
    public virtual void OnFight() { }

    /// <summary>Like <see cref="UIWidgetBase.OnUpdate"/>, but only called during a fight, and not while the pause menu is open.</summary>
    public virtual void OnFightUpdate(float deltaTime) { }

    public virtual void OnPause() { }
}
