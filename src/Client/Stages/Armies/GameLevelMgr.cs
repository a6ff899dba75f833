using Dizi.Game.Data;
using Dizi.Game.Sprite;
using Dizi.Game.Sprite.Fight;
using CurrencyGameData = Dizi.Game.Data.CurrencyGameData;
using HeroGameData = Game.Data.HeroGameData;
using LevelGameData = Dizi.Game.Data.LevelGameData;

namespace Dizi;

/// <summary>The battlefield of the stages. Manages both armies and the scenery, and cleans up after fights.</summary>
public sealed class GameLevelMgr : SessionIns<GameLevelMgr>
{
    const string SceneName = "Battle_Scene_02";

    LevelDecSpriteGroup? decoration;
    int landStage;

    /// <summary>Null before <see cref="Init"/>.</summary>
    public PlayerArmy playerArmy { get; private set; } = null!;

    /// <inheritdoc cref="playerArmy"/>
    public GameLevel gameLevel { get; private set; } = null!;

    /// <summary>Whether the stage's screen should suggest drawing or merging soldiers when it next opens.</summary>
    public bool showCardTip { get; set; }

    /// <summary>Sets up the field after a login, and hides it.</summary>
    public void Init(Action? action = null)
    {
        ArmyFormationUtils.InitSoliderAreaInfo();
        InitGameLevel(LevelGameData.I.GameLevel);
        action?.Invoke();

        decoration = Scenes.Roots(SceneName).Select(root => root.Find<LevelDecSpriteGroup>()).FirstOrDefault(group => group != null);
        HideLevelObj();
        ShowLand();
        SetSceneDecRotation(FightingCamController.I.FigureRotation);
        EventMgr.RegisterEvent(TEventType.RefreshSkin, ShowLand, this);
    }

    /// <summary>Sets up both armies. An enemy army that already exists is left unchanged.</summary>
    public void InitGameLevel(int level)
    {
        playerArmy ??= new();
        playerArmy.InitPlayerArmy();

        gameLevel ??= new();
        if (!gameLevel.CanStart) gameLevel.LoadGameLevel(level);
    }

    public void HideLevelObj() => GameInstance.MainCamera.Alive?.Enabled = false;

    public void ActiveLevelObj()
    {
        global::Game.Level.FieldVisit.I.Leave();
        GameInstance.EnemySpriteRootTran.SceneObject.Active = true;
        GameInstance.SelfSpriteRootTran.SceneObject.Active = true;
        GameInstance.MainCamera.Alive?.Enabled = true;
        ShowLand();
    }

    public void SetSceneDecRotation(Vector3 rotation) => decoration.Alive?.SetRotation(rotation);

    /// <summary>Puts both armies in their places for the next fight.</summary>
    public void ResetArmy()
    {
        playerArmy?.ArmyRecovery();
        gameLevel?.ArmyRecovery();
        ShowLand();
    }

    protected override void OnSessionEnd()
    {
        playerArmy?.DisposeArmy();
        gameLevel?.DisposeArmy();
    }

    /// <summary>Cleans up after the fight, and leaves the field.</summary>
    public void OnGameLevelQuit()
    {
        OnGameLevelQuitInternal();
        HideLevelObj();
        AudioMgr.Instance.Stop(GameAudioID.music_bg_stage);
        MapManager.I.PlayLevelBgm();
    }

    /// <summary>Cleans up after the fight.</summary>
    public void OnGameLevelQuitInternal()
    {
        SceneBattleManager.I.IsBackgroundBattle = false;
        CurrencyGameData.I.ResetLevelInfo();
        playerArmy?.ClearRuntimeSolider();
        gameLevel?.ClearRuntimeSolider();
        SceneBattleManager.I.OnQuitSceneBattle();
        SpriteManager.I.ReleaseImageSprite();
        BuffManager.I.Reset();
    }

    public bool CheckHaveHeroCanPutOnTeam() => HeroGameData.I.CanAddHero(FormationGameData.I.CurrDefaultPos);

    public bool HasStrongerReserveHero => HeroGameData.I.HasStrongerReserve(FormationGameData.I.CurrDefaultPos);

    public Vector3 GetGameLevelSoliderPos(int row, int col) => gameLevel?.GetSoldierPos(row, col) ?? default;
    public Vector3 GetPlayerArmySoliderPos(int row, int col) => playerArmy?.GetPlayerArmySoliderPos(row, col) ?? default;

    public float GetDailyFightFailedGetGoldLimit() =>
        TableSet.MaxLostFightLoot(CfgConst.GoldId, LPlayer.I.GetMainCityLevel());

    public float GetDailyFightFailedGetExpLimit() =>
        TableSet.MaxLostFightLoot(CfgConst.HeroExpId, LPlayer.I.GetMainCityLevel());

    /// <summary>
    /// Shows the scenery of the player's stage. A victory leads to the next stage immediately, but the scenery only changes once
    /// <see cref="SceneBattleManager.IsInBattle"/> is false.
    /// </summary>
    void ShowLand()
    {
        if (!SceneBattleManager.I.IsInBattle) landStage = LevelGameData.I.CurrGameLevel;
        decoration.Alive?.ShowLand(landStage);
    }
}
