namespace UI;

/// <summary>Research page, shown once enough has been donated. After the last level it only says that the technology is complete.</summary>
public sealed class TechResearch(SceneObject root) : TechPage(root)
{
    [PopupField("Slider")] SliderBarWidget bar;
    [PopupField("Button")] BtnDescWidget button;

    static bool CanResearch => LAllianceMgr.I.HavePermission(AlliancePermissionEnum.UnionAuthorityResearchUnionTech);

    public override void Refresh()
    {
        bool canStart = !Tech.IsMaxLevel && !Tech.IsResearching;
        button.SetRootVisible(canStart);
        ShowTime();
        if (!canStart) return;

        button.SetData(UIHelper.GetFormatTime(Tech.techCfg.NeedTime * 1000L));
        button.SetBtnClickCallBack(
            () => AllianceTechMgr.I.ResearchUnionTechReq(Tech.groupId), unless: () => CanResearch ? null : "Union_Tech_Research_Toast");
    }

    public override void ShowTime()
    {
        long left = Tech.timeStamp - GameTime.Time;
        if (Tech.IsMaxLevel || left <= 0)
        {
            string key = Tech.IsMaxLevel ? "Union_Tech_Max_Level_CAP" : "Union_Tech_EXP_Full_CAP";
            bar.SetData(1, LocalizationMgr.Get(key), isFull: true);
            return;
        }

        float done = 1 - left / 1000f / Tech.techCfg.NeedTime;
        bar.SetData(done, LocalizationMgr.Format("Union_Tech_Research_CAP", UIHelper.GetFormatTime(left)));
    }
}
