using System.Globalization;
using Game.Data;

namespace UI;

/// <summary>All kings so far, the last one first.</summary>
[Popup("KingWar/UIThroneDynastiesHistory")]
public sealed class UIThroneWarKingRecord : BasePopup
{
    [PopupText("Root/Title/TitleText", "KingWar_Activity_Dynasties_Title")] Text title;
    [PopupField("Root/ScrollView")] ScrollViewPro list;
    [PopupField("Root/Empty")] SceneObject empty;

    static IReadOnlyList<KingWarDynasty> Kings => ThroneWarGameData.I.KingWarDynastyList;

    protected override void OnStart()
    {
        sceneObject.Child("Root/Title/CloseBtn").OnClick(() => Close());
        list.onInitializeItem = Fill;
    }

    protected override void OnOpenStart()
    {
        LThroneWar.I.ReqKingWarDynasties();
        ShowAll();
    }

    [PopupEvent(TEventType.ThroneWarKingHistoryInfo)]
    void ShowAll()
    {
        empty.Active = Kings is [];
        list.maxNum = Kings.Count;
        list.refresh_list();
    }

    static void Fill(SceneObject row, int number)
    {
        if (Kings.ElementAtOrDefault(Kings.Count - number) is not { } king) return;

        bool reigns = number == 1 && ThroneWarGameData.I.ThroneWarCityInfo is { IsHaveKing: true };
        new UIThroneWarKingRecordInfo(row).Show(king, reigns ? LocalizationMgr.Get("KingWar_Activity_Dynasties_Now") : $"{Kings.Count - number + 1}");
    }
}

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

/// <summary>Who was given which of the king's gifts, and when.</summary>
[Popup("KingWar/UIThroneAllianceGiftList")]
public sealed class UIThroneWarGiftRecordList : BasePopup
{
    [PopupText("Root/Title/TitleText", "KingWar_Reward_Record_Title")] Text title;
    [PopupField("Root/ScrollView")] ScrollViewPro list;
    [PopupField("Root/Empty")] SceneObject empty;

    static IReadOnlyList<KingWarRecord> Gifts => ThroneWarGameData.I.ThroneWarGiftRecordList;

    protected override void OnStart()
    {
        sceneObject.Child("Root/Title/CloseBtn").OnClick(() => Close());
        list.onInitializeItem = Fill;
    }

    protected override void OnOpenStart()
    {
        LThroneWar.I.ReqThroneWarGiftRecords();
        ShowAll();
    }

    [PopupEvent(TEventType.ThroneWarGiftListUpdate)]
    void ShowAll()
    {
        empty.Active = Gifts is [];
        list.maxNum = Gifts.Count;
        list.refresh_list();
    }

    static void Fill(SceneObject row, int number)
    {
        if (Gifts.ElementAtOrDefault(number - 1) is not { } gift) return;

        new UIThroneWarGiftRecordInfo(row).Show(gift);
    }
}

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
        time.Value = Skeln.Common.ConvertUnixTimeStampToDateTime(gift.sendTs).ToString("yyyy-MM-dd HH:mm:ss", CultureInfo.InvariantCulture);
        if (kind != null) UIHelper.SetRawImage(icon, kind.Icon, "KingWar");
    }
}
