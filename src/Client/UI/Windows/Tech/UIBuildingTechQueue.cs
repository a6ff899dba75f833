using BuildingTechInfo = Dizi.Game.Data.BuildingTechInfo;

namespace UI;

/// <summary>The three research queues, each locked, free or busy.</summary>
[Beside(typeof(UIEra))]
[Popup("Hero/UIcj_tc2")]
public sealed class UIBuildingTechQueue : HistoricPopupLayer
{
    const int QueueCount = 3;

    /// <summary>The queue that the table can lock until an era. The first one is always open, and the third requires a VIP level.</summary>
    const int EraQueue = 2;

    const string VipKey = "Unlock_vip";

    [PopupField("Root/BG/Scroll_rect/ViemPort/Content")] SceneObject rows;

    List<BuildingTechItem> listItem = [];

    public override bool LFullScreen => true;

    public override bool PopBackEnabled => true;

    protected override void OnLoad() =>
        listItem = [.. Enumerable.Range(1, QueueCount).Select(number => new BuildingTechItem(rows.Child($"item{number}"), number, this))];

    protected override void OnShown()
    {
        UpdateUI();
        Every(1, () => listItem.ForEach(row => row.RefreshTime()));
    }

    /// <summary>Assigns the current research projects to the unlocked queues, in order.</summary>
    [PopupEvent(TEventType.UpdateAllTechList)]
    [PopupEvent(TEventType.UpdateTech)]
    void UpdateUI()
    {
        int next = 0;
        foreach (var row in listItem)
        {
            var running = row.IsOpen ? Research.Techs.GetTechLevelUpInfo(next++) : null;
            row.Show(running == null ? null : Research.Of(running.techTp));
        }
    }

    public sealed class CreateData : PopupData
    {
        public int TechTypeID;
    }

    sealed class BuildingTechItem(SceneObject root, int number, UIBuildingTechQueue window) : UIWidgetBase(root)
    {
        [PopupField("Normal")] SceneObject busy;
        [PopupField("Normal/icon/lab_2")] Text title;
        [PopupField("Normal/icon/sp_jz")] Image icon;
        [PopupField("Normal/Slider_friend")] Slider bar;
        [PopupField("Normal/Slider_friend/Text")] Text timeLeft;
        [PopupField("Normal/Level_di/Group/num")] Text level;
        [PopupField("Normal/Level_di/Group/num2")] Text nextLevel;
        [PopupField("Normal/Group/Buy_button/BG/Num")] Text price;
        [PopupField("Rest")] SceneObject idle;
        [PopupField("Rest/tip")] Text idleTip;
        [PopupField("Lock")] SceneObject locked;
        [PopupField("Lock/Txt_di/num")] Text lockText;

        BuildingTechInfo? tech;

        public bool IsOpen => MenuOepnUtils.CheckFuncOpenState(UnlockKey);

        string UnlockKey => $"Unlock_build_Queue{number}";

        public void Show(BuildingTechInfo? running)
        {
            tech = running;
            locked.Active = !IsOpen;
            idle.Active = IsOpen && tech == null;
            busy.Active = tech != null;
            if (tech == null)
                idleTip.Value = LocalizationMgr.Get(IdleTipKey());
            else
                ShowResearch(tech);
        }

        static string IdleTipKey()
        {
            if (Research.Techs.HasLevelToResearch()) return "Tech_queue_free_tip";
            return Research.Techs.HasTechToRefine() ? "Tech_to_refine" : "Tech_nothing_to_do";
        }

        void ShowResearch(BuildingTechInfo running)
        {
            title.Value = running.Name;
            running.ShowIcon(icon);
            level.Value = Research.LevelText(running.CurLevel);
            nextLevel.Value = Research.LevelText(running.CurLevel + 1);
            RefreshTime();
        }

        public void RefreshTime()
        {
            if (tech is not { IsRunning: true }) return;

            tech.ShowProgress(bar, timeLeft);
            UIHelper.ShowTimeCost(price, tech.TimeLeft);
        }

        protected override void OnInit()
        {
            busy.Child("Group/Buy_button").OnClick(() => tech?.ConfirmFinish());
            busy.Child("Group/receiveBtn").OnClick(SpeedUp);
            idle.Child("Group/receiveBtn").OnClick(GoToTechnologies);
            locked.Child("Group/Get_Btn").OnClick(
                GoToUnlock, unless: () => number == EraQueue ? null : MenuOepnUtils.GetLockReason(VipKey));
            lockText.Value = LockText();
        }

        string LockText()
        {
            if (number != EraQueue) return LocalizationMgr.Format("Vip_gift_desc", MenuOepnUtils.GetFuncOpenSpecialVal(UnlockKey));

            string era = TaskGameData.GetEraName(MenuOepnUtils.GetFuncOpenChapterId(UnlockKey));
            return LocalizationMgr.Format("Receive_Unlock_tips_Common", era);
        }

        void SpeedUp()
        {
            if (tech == null) return;

            tech.OpenSpeedUp();
            window.Close();
            PopupManager.I.ClosePopup<UIBuildingTechLevelUp>();
        }

        void GoToTechnologies()
        {
            UIEra.Open(UIEra.eEraWidgetType.Tech);
            window.Close();
        }

        void GoToUnlock()
        {
            PopupManager.I.ClearAllDialog();
            PopupManager.I.ClearAllPanel();
            if (number == EraQueue)
                UIEra.Open(UIEra.eEraWidgetType.Era);
            else
                PopupManager.I.ShowLayer<UIVip>();
        }
    }
}
