using Cfg;
using Cfg.G;
using Cfg.H;
using Common;
using cspb;
using DeepUI;
using Dizi.Game.Sprite;
using Dizi.Game.Sprite.Fight;
using Dizi.UI;
using LocalServer;
using ProtoBuf;
using UI;
using Xunit;

namespace Testing;

/// <summary>
/// A sensible player. Between fights, it sends the requests of the windows over the client's own connection and decides by the server's
/// record. The fights themselves are started and left on the real screens. It uses no reinforcements and no diamonds.
/// </summary>
sealed partial class ScriptedPlayer(PlayDriver game)
{
    const int MaxTries = 12, MaxFightSeconds = 240, MaxWaitSeconds = 1800;

    /// <param name="Fallen">The share of the player's units that had fallen at the end.</param>
    /// <param name="Margin">The share of their health that the winners had left; negative if the player lost.</param>
    public sealed record Fight(int Stage, bool Won, float Seconds, float Fallen, float Margin, List<HeroSurvival> Heroes);

    static readonly Type[] popups = [.. typeof(BasePopup).Assembly.GetTypes().Where(type => type.IsSubclassOf(typeof(BasePopup)))];

    float sessionEnd;

    /// <summary>
    /// How long the player plays at a time. At the beginning of each further session, they find the idle chest full. By default there is
    /// only one endless session.
    /// </summary>
    public float SecondsPerSession { get; init; } = float.PositiveInfinity;

    /// <summary>
    /// Whether the player goes from each won fight straight to the next, without drawing, merging or researching, unless that requires a
    /// higher castle.
    /// </summary>
    public bool PreparesOnlyAfterLoss { get; init; }

    public List<Fight> Fights { get; } = [];

    /// <summary>The popups that opened by themselves after each fight.</summary>
    public List<(int Stage, string Popup)> Greetings { get; } = [];

    /// <summary>Called with the stage before the first attempt at it, after all preparations except advised moves.</summary>
    public Action<int>? Prepared { get; init; }

    /// <summary>Game time spent waiting for the castle.</summary>
    public float SecondsWaited { get; private set; }

    Player Me => game.Player;
    static TableSet Tables => TableSet.Current;
    static SceneBattleManager Battle => SceneBattleManager.I;

    /// <summary>Plays until this stage is won. Fails if a stage can't be won.</summary>
    public void PlayThrough(int lastStage, Action<Fight>? onFought = null)
    {
        while (!Fights.Exists(fight => fight.Won && fight.Stage >= lastStage))
        {
            Assert.True(Fights.Count(fight => fight.Stage == Me.Progress.Stage) < MaxTries, $"Stage {Me.Progress.Stage} can't be won.");
            bool heedsAdvice = PlacementStyle == PlacementStyle.Unchanged && !IgnoresAdvice
                && Fights.Count(fight => fight.Stage == Me.Progress.Stage) == 1;
            if (!heedsAdvice && !CanSkipPreparation) Prepare();
            AdviceToFollow = heedsAdvice ? CurrentAdvice : null;
            if (PlacementStyle == PlacementStyle.Adaptive) AdaptToEnemy();
            if (!Fights.Exists(fight => fight.Stage == Me.Progress.Stage))
                Prepared?.Invoke(Me.Progress.Stage);
            Fights.Add(FightOnce());
            onFought?.Invoke(Fights[^1]);
        }
    }

    /// <summary>Even an idle player must upgrade the castle when the stage requires it.</summary>
    bool CanSkipPreparation => PreparesOnlyAfterLoss && Fights is [.., { Won: true }]
        && Me.Techs.CastleLevel >= Tables.Stage(Me.Progress.Stage).MainCityLevel;

    /// <summary>Does everything that a player does between two fights.</summary>
    public void Prepare()
    {
        StartSessionIfDue();
        ClaimTasks();
        Research();
        DrawHeroes();
        LevelHeroes();
        GrowHeroes();
        DrawSoldiers();
        WaitForCastle();
        ClaimTasks();
        UseSideFeatures();
        FormUp();
    }

    void StartSessionIfDue()
    {
        if (Clock.Time < sessionEnd) return;

        if (sessionEnd > 0)
        {
            Me.Section<IdleChest>().Emptied = 0;
            Send(new AutoCollectGetReq());
        }

        sessionEnd = Clock.Time + SecondsPerSession;
    }

    /// <summary>Fights the current stage with the army as it is, after following <see cref="AdviceToFollow"/>.</summary>
    public Fight FightOnce()
    {
        int stage = Me.Progress.Stage;
        CloseWindows();
        var screen = WndMgr.Show<UILevel>();
        game.Within(10, () => screen.IsShow);
        game.Seconds(2);
        CloseWindows();
        FollowAdvice();
        screen.StartNextBattle();
        game.Within(10, () => Battle.IsFighting);
        Battle.PlayerArmyHeroSkillAutoFight(true);

        int people = Battlefield.Standing(SpriteCampEnum.CAMP_SELF);
        float own = HealthOf(SpriteCampEnum.CAMP_SELF);
        float foes = HealthOf(SpriteCampEnum.CAMP_ENEMY);
        var heroes = new HeroSurvival.Watch();
        float start = Clock.Time;
        game.Within(MaxFightSeconds, () =>
        {
            heroes.Look(Clock.Time - start);
            if (UIGuid.HaveWakeGuid()) WndMgr.Pop();
            return !Battle.IsFighting;
        });
        float left = SceneBattleManager.IsWin ? Battlefield.Standing(SpriteCampEnum.CAMP_SELF) : 0;
        float margin = SceneBattleManager.IsWin ? HealthOf(SpriteCampEnum.CAMP_SELF) / own : -HealthOf(SpriteCampEnum.CAMP_ENEMY) / foes;
        float seconds = Clock.Time - start;
        var fight = new Fight(stage, SceneBattleManager.IsWin, seconds, 1 - left / people, margin, heroes.Sum(seconds));

        game.Within(5, () => WndMgr.IsUIShow<UISettlement>());
        WndMgr.Get<UISettlement>()!.DoFightBack();
        game.Seconds(3);
        RecordGreetings(stage);
        return fight;
    }

    static float HealthOf(SpriteCampEnum camp) =>
        SpriteManager.I[camp].Active.Where(unit => unit.IsStanding).Sum(unit => (float)unit.Data.GetAttribute(SpriteConfig.SPRITE_CURR_HP));

    void RecordGreetings(int stage)
    {
        foreach (var popup in popups.Where(popup => PopupManager.I.FindPopup(popup) != null))
            Greetings.Add((stage, popup.Name));
    }

    void CloseWindows()
    {
        WndMgr.Hide<UIGuideBeginStory>();
        WndMgr.Hide<UIGuid>();

        // One reward window may open the next.
        for (int i = 0; i < 5 && PopupManager.I.AnyPopup; i++)
        {
            PopupManager.I.ClearAllDeepUI();
            game.Seconds(.5f);
        }
    }

    void ClaimTasks()
    {
        var tasks = Tables.All<CChapterQuest>().Where(row => row.ChapterID == Me.Progress.Era).Select(row => Me.Eras.Task(row.Id)).ToList();
        foreach (var task in tasks.Where(task => task.state == QuestStateReward))
            Send(new ChapterQuestRewardReq { cfgID = task.cfgID });
        if (tasks.Exists(task => task.state != QuestStateFinish)) return;
        if (Tables.Find<CChapterReward>(Me.Progress.Era + 1) is not { } next) return;

        Send(new EraLevelUpReq());
        Send(new EraGetGiftReq { eraID = next.Id, giftID = next.RewardId });
    }

    void Research()
    {
        var due = Tables.All<CR8Tech>()
            .Where(row => row.Level == Me.Techs.LevelOf(row.Type) && row.Level < row.MaxLv && row.Limit <= Me.Progress.Stage);
        foreach (var row in due.OrderBy(row => row.Type).ToList())
        {
            // Keep one queue free for the castle.
            bool hasQueue = row.Type == TechType.Castle || Me.Techs.Running.Keys.All(type => type == TechType.Castle);
            if (hasQueue && !Me.Techs.Running.ContainsKey(row.Type) && row.ChapterId <= Me.Progress.Era
                && row.UpgradeCost[0].Val <= Me.Assets.Gold)
                Send(new ResearchCityTechReq { techTypeId = row.Type });
        }

        foreach (int type in Me.Techs.Running.Keys.Take(Me.Assets[AssetType.Vm, TableSet.SpeedUpId] > 0 ? 1 : 0).ToList())
            Send(new ResearchCityTechAccuReq { techTp = (uint)type, seconds = 60 });
    }

    void WaitForCastle()
    {
        float start = Clock.Time;
        while (Me.Techs.CastleLevel < Tables.Stage(Me.Progress.Stage).MainCityLevel)
        {
            Assert.True(Clock.Time < start + MaxWaitSeconds, $"The castle can't reach the level that stage {Me.Progress.Stage} requires.");
            Research();
            game.Seconds(10);
        }

        SecondsWaited += Clock.Time - start;
        Send(new AutoCollectGetReq());
    }

    void Send(IMessage request)
    {
        MessageMgr.Send(request);
        game.Frames(2);
    }
}
