using static UI.UIThroneWarSelectRoleData;

namespace UI;

/// <summary>
/// Positions at the king's court, with their holders and bonuses. The king appoints players to them. While there is no king, the leader of
/// the alliance that holds the throne can appoint one here.
/// </summary>
[Beside(typeof(UIThroneWarKingManage))]
[Popup("KingWar/UIThronePost")]
public sealed class UIThroneWarPositionList : BasePopup
{
    readonly Dictionary<SceneObject, UIThroneWarPositionInfo> rows = [];

    [PopupText("Root/Title/TitleText", "Mail_KingWar_Position_Appoint_Title")] Text title;
    [PopupField("Root/ScrollView")] ScrollViewPro list;

    protected override void OnStart() => sceneObject.Child("Root/Title/Tip")
        .OnClick(() => UIActivityRules.Explain("Mail_KingWar_Position_Appoint_Title", "KingWar_Offical_Tips"));

    protected override void OnOpenStart()
    {
        LThroneWar.I.ReqThroneWarPositionInfo();
        var positions = ThroneWarGameData.ThroneWarPositionList;
        list.SetRows(positions, Fill);
    }

    void Fill(SceneObject root, CKingWarPosition position) => rows.GetOrAdd(root, static newRoot => new(newRoot)).Show(position);

    /// <summary>
    /// Refreshes all rows. An appointment can vacate the previous position of the person appointed, and the user may have become king.
    /// </summary>
    [PopupEvent(TEventType.ThroneWarPositionUpdate)]
    [PopupEvent(TEventType.ThroneWarUpdateKingInfo)]
    [PopupEvent(TEventType.ThroneWarUpdateInfo)]
    void ShowAll()
    {
        foreach (var row in rows.Values) row.Refresh();
    }
}

/// <summary>A position with its holder, or a button to fill it.</summary>
public sealed class UIThroneWarPositionInfo(SceneObject root) : UIWidgetBase(root)
{
    [PopupField("Left/Head_q5")] SceneObject head;
    [PopupField("Left/NoOneHead")] SceneObject emptyHead;
    [PopupField("Left/CloseBtn")] SceneObject changeButton;
    [PopupField("Left/Name")] SceneObject namePlate;
    [PopupField("Left/Name/Text")] Text holderName;
    [PopupField("Left/Button")] SceneObject appointButton;
    [PopupText("Left/Button/Text", "KingWar_Offical_Appoint_Btn")] Text appointText;
    [PopupField("Right/Title")] Text title;
    [PopupField("Right/Icon")] Image icon;

    CKingWarPosition position = null!;

    static ThroneCityInfo? Throne => ThroneWarGameData.I.ThroneWarCityInfo;

    KingWarOfficer? Holder => ThroneWarGameData.I.GetThroneWarPositionInfo(position.Id);

    bool IsKingPosition => position.Id == MetaConfig.KingWar_King_ID;

    static bool IsKing => Throne is { IsThroneWarKing: true };

    /// <summary>
    /// Whether the player may appoint the king: there is none, and the player leads the alliance that holds the throne.
    /// </summary>
    bool CanNameKing => IsKingPosition && Holder == null && LAllianceMgr.I.IsUnionLeader() && Throne is { IsSlefAllianceOccupy: true };

    public void Show(CKingWarPosition shown)
    {
        position = shown;
        Refresh();
    }

    public void Refresh()
    {
        var holder = Holder;
        LThroneWar.I.UpdatePositionIcon(icon, position);
        title.Value = LocalizationMgr.Get(position.Name);
        foreach (var (place, bonus) in position.Bonuses.Index())
            rootObj.Get<Text>($"Right/Text/Text{place + 1}").Value = TextOf(bonus);

        head.Active = holder != null;
        emptyHead.Active = holder == null;
        if (holder != null) new PlayerIconWidget(head).InitData(holder.head);

        appointButton.Active = holder == null && (IsKing || CanNameKing);
        changeButton.Active = holder != null && IsKing && !IsKingPosition;
        namePlate.Active = !appointButton.Active;
        holderName.Value = holder == null
            ? LocalizationMgr.Get("Player_infos_file_null")
            : LThroneWar.NameOf(holder.head, holder.unionNickname);
    }

    protected override void OnInit()
    {
        appointButton.OnClick(Appoint, unless: WhileAppointing);
        changeButton.OnClick(Appoint, unless: WhileAppointing);
        head.OnClick(() => UIOtherPlayerData.Open(Holder!.id, overPanels: true));
        emptyHead.OnClick(() => FloatTips.FloatKey("KingWar_Position_Free"));
    }

    static string TextOf(PositionBonus bonus) => bonus.Tips == ""
        ? ""
        : LocalizationMgr.Format(bonus.Tips, PlayerBuffHelper.GetRealPropValue(bonus.Id, bonus.Value) * 100);

    /// <summary>Blocks further appointments until the last one has been answered.</summary>
    static Reason? WhileAppointing() => Reason.WhilePending<KingWarSetKingAck>() ?? Reason.WhilePending<KingWarSetOfficialAck>();

    void Appoint()
    {
        if (!CanNameKing && !IsKing)
        {
            FloatTips.FloatKey("ERRCODE_kingwarpermissiondenied");
            return;
        }

        PopupManager.I.ShowPanel<UIThroneWarSelectRole>(new UIThroneWarSelectRoleData
        {
            selectRoleType = CanNameKing ? SelectRoleTypeEnum.KING : SelectRoleTypeEnum.OFFICAL,
            typeId = position.Id,
            maxCount = 1,
        });
    }
}
