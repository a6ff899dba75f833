namespace UI;

/// <summary>All kings so far, most recent first.</summary>
[Beside(typeof(UIThroneWarKingManage))]
[Popup("KingWar/UIThroneDynastiesHistory")]
public sealed class UIThroneWarKingRecord() : ListPopup<KingWarDynasty>("Root/ScrollView", "Root/Empty")
{
    [PopupText("Root/Title/TitleText", "KingWar_Activity_Dynasties_Title")] Text title;

    protected override IReadOnlyList<KingWarDynasty> Entries => [.. ThroneWarGameData.I.KingWarDynastyList.Reverse()];

    protected override void Ask() => LThroneWar.I.ReqKingWarDynasties();

    protected override void Fill(SceneObject row, KingWarDynasty king, int place)
    {
        bool reigns = place == 1 && ThroneWarGameData.I.ThroneWarCityInfo is { IsHaveKing: true };
        int number = ThroneWarGameData.I.KingWarDynastyList.Count - place + 1;
        string caption = reigns ? LocalizationMgr.Get("KingWar_Activity_Dynasties_Now") : $"{number}";
        new UIThroneWarKingRecordInfo(row).Show(king, caption);
    }

    [PopupEvent(TEventType.ThroneWarKingHistoryInfo)]
    void OnKingsReceived() => ShowEntries();
}

/// <summary>A king with the dates of their reign.</summary>
public sealed class UIThroneWarKingRecordInfo(SceneObject root) : UIWidgetBase(root)
{
    [PopupField("Item/NumText")] Text numberText;
    [PopupField("Item/Head_q5")] SceneObject head;
    [PopupField("Item/Name")] Text kingName;
    [PopupField("Item/Time")] Text time;

    public void Show(KingWarDynasty king, string number)
    {
        numberText.Value = number;
        new PlayerIconWidget(head).InitData(king.head);
        kingName.Value = LThroneWar.NameOf(king.head, king.unionNickname);
        time.Value = $"{UIHelper.GetDateTime(king.begin)} - {UIHelper.GetDateTime(king.end)}";
    }
}

/// <summary>The latest gifts from kings, with their recipients and times.</summary>
[Popup("KingWar/UIThroneAllianceGiftList")]
public sealed class UIThroneWarGiftRecordList() : ListPopup<KingWarRecord>("Root/ScrollView", "Root/Empty")
{
    [PopupText("Root/Title/TitleText", "KingWar_Reward_Record_Title")] Text title;

    protected override IReadOnlyList<KingWarRecord> Entries => ThroneWarGameData.I.ThroneWarGiftRecordList;

    protected override void Ask() => LThroneWar.I.ReqThroneWarGiftRecords();

    protected override void Fill(SceneObject row, KingWarRecord gift, int place) => new UIThroneWarGiftRecordInfo(row).Show(gift);

    [PopupEvent(TEventType.ThroneWarGiftListUpdate)]
    void OnGiftsReceived() => ShowEntries();
}

/// <summary>A gift with its recipient.</summary>
public sealed class UIThroneWarGiftRecordInfo(SceneObject root) : UIWidgetBase(root)
{
    [PopupField("Item/Head_q5")] SceneObject head;
    [PopupField("Item/Name")] Text receiver;
    [PopupField("Item/Desc")] Text desc;
    [PopupField("Item/Time")] Text time;
    [PopupField("Item/Icon")] RawImage icon;

    public void Show(KingWarRecord gift)
    {
        var kind = CH<CKingWarRreward>.I(gift.cfgID);
        new PlayerIconWidget(head).InitData(gift.head);
        receiver.Value = LThroneWar.NameOf(gift.head, gift.unionNickname);
        desc.Value = LocalizationMgr.Format("KingWar_Reward_Record_Desc", LocalizationMgr.Get(kind?.Name ?? ""), "1");
        time.Value = Skeln.Common.ConvertUnixTimeStampToDateTime(gift.sendTs).ToString("yyyy-MM-dd HH:mm:ss");
        if (kind != null) UIHelper.SetRawImage(icon, kind.Icon, "KingWar");
    }
}
