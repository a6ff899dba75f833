using BuildingTechInfo = Dizi.Game.Data.BuildingTechInfo;

namespace UI;

/// <summary>Template references of the castle's page.</summary>
public sealed class CastleWidgetObjs : Component
{
    public SceneObject BtnSkin, BtnSkinRed, BtnSkinTip;
    public SceneObject EraSkinRoot, GoItem, BtnLastCastle, BtnNextCastle;
    public UIEra_PreviewContent Content;
    public Image BGIcon, CastleIcon;

    public Text CastleLv, CastleFullLv, CastleNowLv, CastleNextLv;
    public Text PropNow_Text, PropNext_Text;
    public SceneObject LvUpTextRoot, PropNext, PropArrow, FullLv;

    public SceneObject ResourceRoot, Unlock, Running;
    public SceneObject Btn_Upgrade, Btn_GetResource, Btn_SpeedUp;
    public Text UpgradeTime, UnlockText, TimeLeft;
    public Slider Progress;
}

/// <summary>The castle, with its level, the next level's bonus for every soldier, and a button to upgrade it.</summary>
public sealed partial class UIEra_CastleWidget(SceneObject root) : UIWidgetBase(root)
{
    static readonly TEventType[] changes = [TEventType.RefreshAssetAck, TEventType.UpdateTech, TEventType.UpdateAllTechList];

    readonly CastleWidgetObjs objs = root.Get<CastleWidgetObjs>();
    NTimer.Timer? clock;

    static BuildingTechInfo Castle => Research.Castle;

    /// <summary>Whether the next level could be started right now.</summary>
    public static bool CheckCastleUpdate() => Research.Techs.Find(TechType.Castle) is { CanStart: true } && GetUnmetRequirement() == null;

    public override bool SetData()
    {
        SetSkinRed();
        SetCastleIcon();
        ShowLevels();
        ShowUpgrade();
        return true;
    }

    public override void SetRootVisible(bool visible)
    {
        base.SetRootVisible(visible);
        EventMgr.UnregisterEvent(this);
        NTimer.SafeDestroy(ref clock);
        if (!visible) return;

        shownCard = null;
        foreach (var change in changes) EventMgr.RegisterEvent(change, () => SetData(), this);
        EventMgr.RegisterEvent(TEventType.RefreshSkin, SetCastleIcon, this);
        EventMgr.RegisterEvent(TEventType.RefreshSkinRed, SetSkinRed, this);
        Research.AnnounceResults(this);
        NTimer.TickNoPool(ref clock, NTimer.INF, 1, ShowTime);
    }

    protected override void OnInit()
    {
        objs.Btn_Upgrade.OnClick(OnUpgradeClick);
        objs.Btn_GetResource.OnClick(OnGetResourceClick);
        objs.Btn_SpeedUp.OnClick(() => Castle.OpenSpeedUp());
        InitSkins();
    }

    /// <summary>Text with the requirement that the player must meet before the next level; null if there is none.</summary>
    static string? GetUnmetRequirement()
    {
        if (Castle.NextRow is not { } next) return null;
        if (next.ChapterId > UIEra.Eras.curID)
            return LocalizationMgr.Format("Receive_Unlock_tips_Common", TaskGameData.GetEraName(next.ChapterId));
        if (!Castle.CheckLevelLimit()) return LocalizationMgr.Format("Build_Seat_Desc_15", Castle.Row.Limit);
        return null;
    }

    static void OnUpgradeClick() => Castle.TryStart();

    static void OnGetResourceClick() => PlayerAssetsMgr.I.HaveAssetsToGO(Castle.Row.Costs);

    static void InitResourceItem(SceneObject line, CValTypId_isi cost)
    {
        long stock = PlayerAssetsMgr.I.GetAssetCountByTypID(cost.Typ, cost.Id);
        bool isShort = stock < cost.Val;
        RewardLook.Of(cost.Typ, cost.Id).ShowIcon(line.Get<Image>("Icon"));
        line.Get<Text>("Value").Value = $"{UIHelper.Colored($"{stock}", isShort ? "bad" : "good")}/{cost.Val}";
        line.Child("BtnBuy").Active = isShort;
        line.Child("BtnBuy").OnClick(OnGetResourceClick);
    }

    void ShowLevels()
    {
        int level = Castle.CurLevel;
        foreach (var label in (Text[])[objs.CastleLv, objs.CastleNowLv, objs.CastleFullLv])
            label.Value = Research.LevelText(level);
        objs.CastleNextLv.Value = Research.LevelText(level + 1);
        objs.PropNow_Text.Value = Research.CastleBonus(level);
        objs.PropNext_Text.Value = Research.CastleBonus(level + 1);

        bool isLast = Castle.NextRow == null;
        objs.FullLv.Active = isLast;
        objs.CastleFullLv.SceneObject.Active = isLast;
        objs.LvUpTextRoot.Active = !isLast;
        objs.PropNext.Active = !isLast;
        objs.PropArrow.Active = !isLast;
    }

    void ShowUpgrade()
    {
        string? obstacle = Castle.IsRunning ? null : GetUnmetRequirement();
        bool isOpen = Castle.NextRow != null && !Castle.IsRunning && obstacle == null;

        objs.Running.Active = Castle.IsRunning;
        objs.Unlock.Active = obstacle != null;
        objs.UnlockText.Value = obstacle ?? "";
        objs.ResourceRoot.Active = isOpen;
        objs.Btn_Upgrade.Active = isOpen && Castle.CheckRssCond();
        objs.Btn_GetResource.Active = isOpen && !Castle.CheckRssCond();
        objs.UpgradeTime.Value = UIHelper.GetFormatTime(SpeedUpHelper.CatulateStudyTime(Castle.FullTime));
        UIHelper.FillList(objs.ResourceRoot, Castle.Row.Costs, InitResourceItem);
        ShowTime();
    }

    void ShowTime()
    {
        if (Castle.IsRunning) Castle.ShowProgress(objs.Progress, objs.TimeLeft);
    }
}
