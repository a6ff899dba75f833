using Dizi.Game.Data;
using Dizi.UI;
using static Dizi.Game.Sprite.SpriteCampEnum;

namespace Dizi.Game.Sprite.Fight;

public enum BattleType { NONE, LEVEL, SPECIAL_LEVEL, ARENA }

public enum BattlePhase
{
    /// <summary>Nobody fights, and the board is the player's.</summary>
    None,

    /// <summary>The next fight in the background starts in a moment.</summary>
    Scheduled,

    Fighting,

    /// <summary>Won, lost or given up. The field hasn't been left yet; it stays behind the result window.</summary>
    Done,
}

/// <summary>
/// The one fight that can run at a time. A screen calls <see cref="Begin"/> and lets both armies find their targets. From there the
/// units fight by themselves, until an army that has nobody left calls <see cref="FightEnd"/>, or the player gives up. Whoever shows
/// the result leaves the field.
/// </summary>
public sealed partial class SceneBattleManager : SessionIns<SceneBattleManager>
{
    readonly List<string> startedRoutineNames = [];
    readonly List<int> timers = [];
    long routineCounter;

    /// <summary>How the last fight ended.</summary>
    public static bool IsWin { get; set; }

    /// <summary>The opponent's army in the arena.</summary>
    public static PlayerImageArmy? ImageArmy => ArenaGameData.I.imageArmy;

    public BattlePhase Phase { get; private set; }

    /// <summary>Skills act only then.</summary>
    public bool IsFighting => Phase == BattlePhase.Fighting;

    /// <summary>The fight is over, or none has begun.</summary>
    public bool IsFightDone => !IsFighting;

    /// <summary>A fight has begun, and its field hasn't been left yet.</summary>
    public bool IsInBattle => Phase is BattlePhase.Fighting or BattlePhase.Done;

    public bool IsReadyAutoBattle => Phase == BattlePhase.Scheduled;

    /// <summary>The board belongs to a fight, or to one that starts in a moment.</summary>
    public bool IsBoardTaken => Phase != BattlePhase.None;

    /// <summary>The fight runs without sounds and result window. The level screen says so when it leaves, and when it is back.</summary>
    public bool IsBackgroundBattle { get; set; }

    /// <summary>The screens' own note that the tutorial wants them left.</summary>
    public bool IsNeedGuideExit { get; set; }

    /// <summary>The result of the last level fight, until its field is left or the next fight takes over.</summary>
    public UISettlementData? SettlementData { get; set; }

    public BattleType FightType { get; private set; }

    static GameLevel? Level => GameLevelMgr.I.gameLevel;

    /// <summary>The army in which the unit fights; null if that isn't set up.</summary>
    public static FieldArmy? ArmyOf(TActor unit) => unit.Data.SpriteSource switch
    {
        SpriteSourceType.Player => GameLevelMgr.I.playerArmy,
        SpriteSourceType.Level => GameLevelMgr.I.gameLevel,
        SpriteSourceType.Image => ImageArmy,
        _ => null,
    };

    /// <summary>Announces the next fight of a run in the background.</summary>
    public void Schedule()
    {
        Phase = BattlePhase.Scheduled;
        IsBackgroundBattle = true;
    }

    /// <summary>Begins a stage's fight, and lets both armies find their targets.</summary>
    /// <param name="autoSkills">Heroes use their skills by themselves.</param>
    public void BeginFight(BattleType type, bool autoSkills)
    {
        foreach (var cell in FormationGameData.I.GetFormation())
            cell.UpdateFormationSoliderListData(LPlayer.I.GetMainCityLevel());
        LAdventure.I.StageStart();
        Begin(type);
        PlayerArmyFindTarget(autoSkills);
        EnemyArmyFindTarget();
        BuffManager.I.Reset();
    }

    public void Begin(BattleType type)
    {
        SettlementData = null;
        Phase = BattlePhase.Fighting;
        FightType = type;
        FightRecord.I.Begin();
        FreshDamageAddition();
        Stature.ShrinkForFight();
    }

    /// <summary>Ends a fight that the player leaves: nobody has won, and no result follows.</summary>
    public void GiveUp()
    {
        Phase = BattlePhase.Done;
        PlayerArmyStopPlayEffect();
        EnemyArmyStopPlayEffect();
    }

    /// <param name="autoFight">Heroes use their skills by themselves.</param>
    public void PlayerArmyFindTarget(bool autoFight) => StartFighting(PlayerUnits(), autoFight);

    public void ImageArmyFindTarget(PlayerImageArmy army, bool autoFight) => StartFighting(army.Units(), autoFight);

    public void EnemyArmyFindTarget() => StartFighting(Level?.actorList ?? [], autoFight: true);

    public void PlayerArmyHeroSkillAutoFight(bool autoFight)
    {
        foreach (var unit in PlayerUnits()) unit.FightComp.EnableHeroSkillAuto(autoFight);
    }

    public void PlayerArmyStopPlayEffect() => StopPlayEffect(CAMP_SELF);
    public void EnemyArmyStopPlayEffect() => StopPlayEffect(CAMP_ENEMY);

    /// <summary>Leaves the field, and stops all that was started through this class.</summary>
    public void OnQuitSceneBattle()
    {
        if (FightType == BattleType.SPECIAL_LEVEL) Level?.IsLevelSpecialReady = false;

        Phase = BattlePhase.None;
        FightType = BattleType.NONE;
        SettlementData = null;
        StopAllRoutines();
        StopAllTimers();
    }

    /// <summary>Starts a routine that ends with the battle at the latest.</summary>
    public void StartRoutine(IEnumerator routine)
    {
        string name = $"DiziFightRoutine_{routineCounter++}";
        startedRoutineNames.Add(name);
        RoutineMgr.StartRoutine(routine, name);
    }

    public void StopAllRoutines()
    {
        foreach (string name in startedRoutineNames) RoutineMgr.StopRoutine(name);
        startedRoutineNames.Clear();
    }

    /// <summary>Starts a countdown that is dropped when the battle is left.</summary>
    public void TimeCountdown(float seconds, Action callback) => timers.Add(NTimer.CountDown(seconds, callback));

    public void StopAllTimers()
    {
        foreach (int timer in timers) NTimer.Destroy(timer);
        timers.Clear();
    }

    protected override void OnSessionEnd()
    {
        StopAllRoutines();
        StopAllTimers();
    }

    internal static void StartFighting(List<TActor> units, bool autoFight)
    {
        // The first targets are chosen right here, among units that may have been placed in this frame.
        SpriteManager.I.UpdateMapBoxes();
        foreach (var unit in units)
        {
            unit.MoveComp.Enable(true);
            unit.StateComp.StartFight();
            if (unit is THero hero)
            {
                hero.ShowOnBoard(false);
                unit.HpComp.Reset();
                unit.HpComp.ShowHp(true);
            }

            unit.Data.heroSkill?.Reset();
            unit.FightComp.EnableHeroSkillAuto(autoFight);
        }
    }

    static List<TActor> PlayerUnits() => GameLevelMgr.I.playerArmy?.Units() ?? [];

    static void StopPlayEffect(SpriteCampEnum camp)
    {
        foreach (var unit in SpriteManager.I[camp].Active)
        {
            unit.EffectComp.EffectPlayer.Alive?.StopAllEffect();
            if (unit.LoadComp.GoChar != null) Tween.KillAll(unit.LoadComp.GoChar.Transform);
            unit.HpComp.ShowHp(false);
        }
    }
}
