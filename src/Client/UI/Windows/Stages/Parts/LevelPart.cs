using Dizi.Game.Sprite.Fight;
using LevelGameData = Dizi.Game.Data.LevelGameData;

namespace Dizi.UI;

/// <summary>
/// A part of the level screen. OnShown is followed by <see cref="OnPreparing"/>, or by <see cref="OnFight"/> when one goes on already.
/// </summary>
public abstract class LevelPart(SceneObject? root) : WindowPart<UILevel>(root)
{
    protected bool IsSpecial => Window.IsSpecial;

    /// <summary>The stage to be fought. Once the last one is won, it is played again.</summary>
    protected static int Stage => LevelGameData.I.GameLevel;

    protected static GameLevel Level => GameLevelMgr.I.gameLevel;
    protected static SceneBattleManager Battle => SceneBattleManager.I;

    public virtual void OnPreparing() { }

    /// <summary>Called when the player starts the fight, before the hero who leads the enemies is announced.</summary>
    public virtual void OnStarting() { }

    /// <summary>Called when a fight comes into sight: when it begins, and when the player is back from another tab.</summary>
    public virtual void OnFight() { }

    /// <summary>Runs in every frame of a fight, except in its pauses. <see cref="UIWidgetBase.OnUpdate"/> runs in every frame.</summary>
    public virtual void OnFightUpdate(float deltaTime) { }

    public virtual void OnPause() { }
}
