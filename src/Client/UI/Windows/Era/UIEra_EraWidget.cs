namespace UI;

/// <summary>Template references of the tasks' page.</summary>
public sealed class EraWidgetObjs : Component
{
    public SceneObject CountRoot, BtnUpgradeRoot, BtnUpgrade, UpEffectRoot;
    public SceneObject CourseRoot, FinishRoot, UnlockRoot;
    public Text TaskCount, CourseDate, FinishDate;
    public Image UpgradeImage, CourseIcon, FinishIcon;
    public UIGrid TaskRect, UpEffect, UpAttr;
}

/// <summary>
/// The player's progress in the selected era: completed, working on its tasks, ready for the next era, at the last era, or not reached yet.
/// </summary>
public sealed class UIEra_EraWidget(SceneObject root, UIEra_EraScrollContent topTab) : UIWidgetBase(root)
{
    readonly EraWidgetObjs objs = root.Get<EraWidgetObjs>();

    enum Standing { Past, InProgress, Ready, End, Future }

    /// <summary>Whether a task can be claimed, or the next era begun.</summary>
    public static bool HasNews
    {
        get
        {
            var tasks = UIEra.Eras.chapterQuests;
            if (tasks is []) return false;

            bool canClaim = tasks.Exists(task => task.state == QuestStateReward);
            bool canAdvance = tasks.TrueForAll(IsDone) && CH<CChapterReward>.I(UIEra.Eras.curID + 1) != null;
            return canClaim || canAdvance;
        }
    }

    public override bool SetData()
    {
        if (CH<CChapterReward>.I(topTab.SelectedEra) is not { } row) return false;

        var next = CH<CChapterReward>.I(row.Id + 1);
        var standing = StandingIn(row.Id, isLast: next == null);
        ShowStanding(standing);
        ShowEra(row);
        ShowTasks(standing);
        ShowGains(row, next, standing);
        return true;
    }

    protected override void OnInit() => objs.BtnUpgrade.OnClick(OnUpgradeEraClick);

    static bool IsDone(R8Quest task) => task.state == QuestStateFinish;

    /// <summary>The player's progress in an era. The strip has no card for era 0, so its tasks are shown on the first card.</summary>
    static Standing StandingIn(int era, bool isLast) => era.CompareTo(Math.Max(1, UIEra.Eras.curID)) switch
    {
        < 0 => Standing.Past,
        > 0 => Standing.Future,
        _ when !UIEra.Eras.chapterQuests.TrueForAll(IsDone) => Standing.InProgress,
        _ => isLast ? Standing.End : Standing.Ready,
    };

    static void OnUpgradeEraClick()
    {
        int shieldEnds = MetaConfig.NewbieProtectLevel;
        if (UIEra.Eras.curID + 1 != shieldEnds)
        {
            Advance();
            return;
        }

        string question = LocalizationMgr.Format("Age_UnlockTips_NewbieProtect", TaskGameData.GetEraName(shieldEnds));
        UIHelper.OpenConfirmPop(Advance, title: LocalizationMgr.Get("PLAYER_settings_tips"), content: question);

        static void Advance() => MessageMgr.SendOnce(new EraLevelUpReq());
    }

    void ShowStanding(Standing standing)
    {
        objs.CourseRoot.Active = standing == Standing.Past;
        objs.CountRoot.Active = standing is Standing.InProgress or Standing.Ready;
        objs.BtnUpgradeRoot.Active = standing == Standing.Ready;
        objs.FinishRoot.Active = standing == Standing.End;
        objs.UnlockRoot.Active = standing == Standing.Future;
    }

    /// <summary>Shows the era's picture, and when the player reached it.</summary>
    void ShowEra(CChapterReward row)
    {
        foreach (var picture in (Image[])[objs.CourseIcon, objs.UpgradeImage, objs.FinishIcon])
            UIHelper.SetImage(picture, row.CompletePic, UIEra.FOLDER_COMPLETEICON, asyncMode: false);
        objs.FinishDate.Value = LocalizationMgr.Get("Age_Pro_End");
        objs.CourseDate.Value = UIEra.Eras.GetEraItem(row.Id) is { } record
            ? LocalizationMgr.Format("Age_ProTime", UIStringUtils.FormatTimestampYMDHMS(record.time))
            : "";
    }

    void ShowTasks(Standing standing)
    {
        var tasks = UIEra.Eras.chapterQuests;
        objs.TaskCount.Value = $"{LocalizationMgr.Get("Age_ProCondition_Title")}{tasks.Count(IsDone)}/{tasks.Count}";
        objs.TaskRect.Clear();
        if (standing == Standing.InProgress) objs.TaskRect.AddItems(tasks);
    }

    void ShowGains(CChapterReward row, CChapterReward? next, Standing standing)
    {
        objs.UpEffect.Clear();
        objs.UpAttr.Clear();
        if (standing != Standing.End)
        {
            // The first card may still show the tasks of era 0, in which case it must also show that era's benefits.
            bool isOwnEra = standing is Standing.InProgress or Standing.Ready;
            var ownEra = isOwnEra ? CH<CChapterReward>.I(UIEra.Eras.curID) : null;
            objs.UpEffect.AddItems(EraUpgradeEffectItem.Of(ownEra ?? row, isLocked: standing != Standing.Past));
            AddBonus(next?.Att1, row.Att1);
            AddBonus(next?.Att2, row.Att2);
        }

        objs.UpEffectRoot.Active = standing != Standing.End && row.EffectDesc.Count > 0;
    }

    /// <summary>Adds the next era's bonus, or this era's if the next one has none. The table currently has no bonuses.</summary>
    void AddBonus(IReadOnlyList<int>? ofNext, IReadOnlyList<int> ofThis)
    {
        var bonus = ofNext is [_, _] ? ofNext : ofThis;
        if (bonus is [var property, var value])
            objs.UpAttr.AddItem<EraUpgradeAttrItem>().InitData(new EraUpgradeAttrItem.UpgradeAttrInitData(property, value));
    }
}
