using Dizi.Game.Data;
using static cspb.BattleformationTp;

namespace Dizi.UI;

public enum UIArenaBattleDataType { Challenge, Defense }

public sealed class ArenaBattleData : UIData
{
    public UIArenaBattleDataType dataType;
}

/// <summary>The arena's field, where the player fights a rival's defence or sets up their own.</summary>
public sealed partial class UIArenaBattle : BoardScreen
{
    [PopupField("Root/Battle/Confirm")] SceneObject startBtn;
    [PopupField("Root/Battle/Confirm/Text")] Text startBtnText;
    [PopupField("Root/InfoRoot")] SceneObject infoRoot;
    [PopupField("Root/InfoRoot/Level/Self")] ArenaBattlePlayerInfoWidget selfPlayerInfoWidget;
    [PopupField("Root/InfoRoot/Level/Enemy")] ArenaBattlePlayerInfoWidget enemyPlayerInfoWidget;
    [PopupField("Root/Power")] SceneObject power;

    FormationBag bag = null!;
    UIArenaBattleDataType dataType;

    public override string assetPath => "Level/UIArenaBattle";

    protected override bool ShowsFight => Battle.IsFighting;

    bool IsDefense => dataType == UIArenaBattleDataType.Defense;

    static ArenaGameData Arena => ArenaGameData.I;
    static FormationGameData Formation => FormationGameData.I;
    static PlayerArmy Army => GameLevelMgr.I.playerArmy;

    /// <summary>Returns to the city, with the arena's main window on top.</summary>
    public static void BackToUIMain()
    {
        UIMainPopup.I?.Show();
        WndMgr.Show<UIMainCity>();
        PopupManager.I.ShowLayer<UIArenaMain>();
        UIOverview.Restore();
    }

    protected override void OnLoad()
    {
        base.OnLoad();
        bag = new ArenaBag(sceneObject);
        bag.Toggled += ShowPreparation;
        startBtn.OnClick(StartGameWar, unless: GetFightRefusal);
    }

    protected override void RegisterEvent()
    {
        bag.Attach();
        EventMgr.RegisterEvent(TEventType.UpdateTech, bag.RefreshFormationPower, this);
        EventMgr.RegisterEvent(TEventType.DefenseBattleFormationNtf, bag.RefreshRedPoint, this);
    }

    protected override void UnregisterEvent()
    {
        base.UnregisterEvent();
        bag.Detach();
    }

    protected override void OnShown()
    {
        if (Battle.IsFighting) return;

        MapManager.I.PlayLevelBgm();
        dataType = (InitData as ArenaBattleData)?.dataType ?? UIArenaBattleDataType.Challenge;
        SetFormationContext();

        _battleInObj.Active = timeRoot.Active = false;
        RefreshFormationButtonText();
        PrepareField();

        bag.ShowFormationBag();
        ShowPreparation(isBagOpen: false);
        FrameUpdateMgr.RegisterLateUpdate(this, LateUpdate);
    }

    protected override void OnHidden(bool isClearAll)
    {
        if (Formation.ContextType == BftDefense)
        {
            Formation.ContextType = BftDefault;
            Army.SwitchPlayerArmy(BftDefault);
        }

        base.OnHidden(isClearAll);
    }

    protected override void OnFormationDragRotation(Vector3 angles)
    {
        base.OnFormationDragRotation(angles);
        Arena.imageArmy?.SetArmyActorRotation(angles);
    }

    /// <summary>
    /// A challenge can't start until the board's latest changes are saved. The button then only shows that it is refused.
    /// </summary>
    Reason? GetFightRefusal()
    {
        if (IsDefense || !FormationGameData.IsBoardPending) return null;

        return new Reason("", () => BoardFeedback.ShowRefusal(startBtn.Transform));
    }

    void SetFormationContext()
    {
        Formation.ContextType = IsDefense ? BftDefense : BftDefault;
        if (IsDefense) Formation.NeedUndoLocalEdit = true;
        InputHandleDataLocator.I.Provide(new ArenaInputHandleData(Formation.ContextType));
    }

    void RefreshFormationButtonText() =>
        startBtnText.Value = LocalizationMgr.Get(IsDefense ? "HeroCard_SaveOperation" : "Alliance_Function_Btn_Challenge");

    void PrepareField()
    {
        FightingCamController.I.Init();
        FightingCamController.I.StartDrag();
        InitArmy();
        FormationViews.InitCameraPosSetting();
        OnFormationDragRotation(GameInstance.MainCameraTran!.LocalEuler);
        OpenBoard();
    }

    void InitArmy()
    {
        Army.ArmyRecovery();
        if (!IsDefense) Arena.InitImageArmy();
    }

    void ShowPreparation(bool isBagOpen)
    {
        _battleObj.Active = !isBagOpen;
        power.Active = _returnBtn.Active = isBagOpen || IsDefense;
        infoRoot.Active = !power.Active;
        bag.RefreshFormationPower();
        if (infoRoot.Active) UpdateVsInfo();
    }

    void UpdateVsInfo()
    {
        selfPlayerInfoWidget.SetData(LPlayer.I.AvatarCfgID, isSelf: true, LPlayer.I.GetUnionPlayerName(), LPlayer.I.NationalFlag);
        if (Arena.ChallengerBattleInfo is { } rival)
            enemyPlayerInfoWidget.SetData(rival.head?.avatarCfgID ?? 0, isSelf: false, rival.GetUnionPlayerName(), rival.nationalFlag);
        selfPlayerInfoWidget.SetCount(Formation.GetFormationUnitCount());
        enemyPlayerInfoWidget.SetCount(Arena.ChallengerBattleInfo?.GetFormationUnitCount() ?? 0);
    }

    [PopupEvent(TEventType.UpdateSelfSpriteCount)]
    [PopupEvent(TEventType.UpdateEnemySpriteCount)]
    void UpdateSpriteCounts()
    {
        selfPlayerInfoWidget.SetCount(Army.AliveSpriteCount);
        if (Arena.imageArmy is { } rival) enemyPlayerInfoWidget.SetCount(rival.AliveSpriteCount);
    }

    void StartGameWar()
    {
        if (IsDefense)
            QuitBattle();
        else
            StartArenaBattle();
    }

    /// <summary>A challenge has already been paid for, so the player can't leave before the fight.</summary>
    protected override void ReturnBtnClick()
    {
        if (bag.IsOpen)
            bag.CloseFormation();
        else if (IsDefense)
            QuitBattle();
        else
            FloatTips.FloatKey("Arena_no_way_back");
    }

    void QuitBattle()
    {
        Arena.OnQuitArenaFormation();
        CloseSelf();
        BackToUIMain();
        AudioManager.Instance.Alive?.StopOtherAudioChannel(
            AudioConst.AUDIO_CHANNEL_LERP_TIME, AudioChannelType.UI, AudioChannelType.CITY_BUILDING);
        GameAudio.PlayAudioInQ5R8(AudioConst.CITY_BUILDING_BG);
    }

    /// <summary>The bag beside the arena's field. It only points out empty slots while the player sets up their defence.</summary>
    sealed class ArenaBag(SceneObject window) : FormationBag(window, "Root/Power/num")
    {
        protected override (bool Soldier, bool Hero) GetRedDots() =>
            Formation.ContextType == BftDefense ? (Arena.CheckHaveSoldierCanPutOnTeam(), Arena.CheckHaveHeroCanPutOnTeam()) : default;
    }

    /// <summary>One side of the bar with the two opponents.</summary>
    sealed class ArenaBattlePlayerInfoWidget(SceneObject root)
    {
        readonly PlayerIconWidget headInfo = new(root.Child("Head_q5"));
        readonly Image flagIcon = root.Get<Image>("Flag/Icon");
        readonly Text nameText = root.Get<Text>("Name"), unitText = root.Get<Text>("SelfCount/Text");

        public void SetData(int avatar, bool isSelf, string name, int flag)
        {
            headInfo.InitData(avatar, isSelf);
            nameText.Value = name;
            if (CH<CNationFlag>.I(flag) is { } nation) UIHelper.SetImage(flagIcon, nation.DisplayKey, "Flag");
        }

        public void SetCount(int units) => unitText.Value = $"{units}";
    }
}
