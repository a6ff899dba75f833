using Dizi.Game.Data;
using Dizi.UI;
using static Dizi.Game.Sprite.SpriteCampEnum;

namespace Dizi.Game.Sprite.Fight;

public enum BattleType { NONE, LEVEL, SPECIAL_LEVEL, ARENA }

public enum BattlePhase
{
    /// <summary>There is no fight, and the player can use the board.</summary>
    None,

    /// <summary>The next fight in the background is about to start.</summary>
    Scheduled,

    Fighting,

    /// <summary>The fight has been won, lost or given up. The battlefield hasn't been left yet.</summary>
    Done,
}

/// <summary>Manages the current fight. Only one can run at a time.</summary>
public sealed partial class SceneBattleManager : SessionIns<SceneBattleManager>
{
    readonly List<string> startedRoutineNames = [];
    readonly List<int> timers = [];
    long routineCounter;

    /// <summary>Whether the player won the last fight. Not changed by <see cref="AbandonFight"/>.</summary>
    public static bool IsWin { get; set; }

    /// <summary>The opponent's army in the arena.</summary>
    public static PlayerImageArmy? ImageArmy => ArenaGameData.I.imageArmy;

    public BattlePhase Phase { get; private set; }

    /// <summary>Skills only have an effect while this is true.</summary>
    public bool IsFighting => Phase == BattlePhase.Fighting;

    /// <summary>Whether the fight is over, or none has begun.</summary>
    public bool IsFightDone => !IsFighting;

    /// <summary>True from the beginning of a fight until its battlefield is left.</summary>
    public bool IsInBattle => Phase is BattlePhase.Fighting or BattlePhase.Done;

    public bool IsReadyAutoBattle => Phase == BattlePhase.Scheduled;

    /// <summary>Whether the board is needed for a fight, or for one that is about to start.</summary>
    public bool IsBoardInUse => Phase != BattlePhase.None;

    /// <summary>Whether the fight runs without sounds and without a result window.</summary>
    public bool IsBackgroundBattle { get; set; }

    /// <summary>Set when the player wants to enter the arena during a fight. The stage's screens then show the way out.</summary>
    public bool IsNeedGuideExit { get; set; }

    /// <summary>The result of the last stage fight; null if there is none to show.</summary>
    public UISettlementData? SettlementData { get; set; }

    public BattleType FightType { get; private set; }

    static GameLevel? Level => GameLevelMgr.I.gameLevel;

    /// <summary>Returns the army that the unit belongs to; null if it isn't set up.</summary>
    public static FieldArmy? ArmyOf(TActor unit) => unit.Data.SpriteSource switch
    {
        SpriteSourceType.Player => GameLevelMgr.I.playerArmy,
        SpriteSourceType.Level => GameLevelMgr.I.gameLevel,
        SpriteSourceType.Image => ImageArmy,
        _ => null,
    };

    /// <summary>Called when the next fight of a series in the background is about to start.</summary>
    public void Schedule()
    {
        Phase = BattlePhase.Scheduled;
        IsBackgroundBattle = true;
    }

    /// <summary>Begins a stage's fight, and lets both armies find their targets.</summary>
    /// <param name="autoSkills">Whether the player's heroes use their skills automatically.</param>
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
        UnitScaling.ShrinkForFight();
    }

    /// <summary>Ends a fight that the player leaves. There is no winner, and no result is shown.</summary>
    public void AbandonFight()
    {
        Phase = BattlePhase.Done;
        PlayerArmyStopPlayEffect();
        EnemyArmyStopPlayEffect();
    }

    /// <param name="autoFight">Whether the heroes use their skills automatically.</param>
    public void PlayerArmyFindTarget(bool autoFight) => StartFighting(PlayerUnits(), autoFight);

    public void ImageArmyFindTarget(PlayerImageArmy army, bool autoFight) => StartFighting(army.Units(), autoFight);

    public void EnemyArmyFindTarget() => StartFighting(Level?.actorList ?? [], autoFight: true);

    public void PlayerArmyHeroSkillAutoFight(bool autoFight)
    {
        foreach (var unit in PlayerUnits()) unit.FightComp.EnableHeroSkillAuto(autoFight);
    }

    public void PlayerArmyStopPlayEffect() => StopPlayEffect(CAMP_SELF);
    public void EnemyArmyStopPlayEffect() => StopPlayEffect(CAMP_ENEMY);

    /// <summary>Leaves the battlefield, and stops all routines and timers that were started through this class.</summary>
    public void OnQuitSceneBattle()
    {
        if (FightType == BattleType.SPECIAL_LEVEL) Level?.IsLevelSpecialReady = false;

        Phase = BattlePhase.None;
        FightType = BattleType.NONE;
        SettlementData = null;
        StopAllRoutines();
        StopAllTimers();
    }

    /// <summary>Starts a routine that is stopped when the battle is left.</summary>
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
        // The units choose their first targets right here, and some of them may only have been placed in this frame.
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
