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

    static IReadOnlyList<KingWarDynasty> Kings => GameData.I.ThroneWarData.KingWarDynastyList;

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

        bool reigns = number == 1 && GameData.I.ThroneWarData.ThroneWarCityInfo is { IsHaveKing: true };
        row.Get<Text>("Item/NumText").Value = reigns ? LocalizationMgr.Get("KingWar_Activity_Dynasties_Now") : $"{Kings.Count - number + 1}";
        new PlayerIconWidget(row.Child("Item/Head_q5")).InitData(king.head);
        row.Get<Text>("Item/Name").Value = LThroneWar.NameOf(king.head, king.unionNickname);
        row.Get<Text>("Item/Time").Value = $"{UIHelper.GetDateTime(king.begin)} - {UIHelper.GetDateTime(king.end)}";
    }
}

/// <summary>Who was given which of the king's gifts, and when.</summary>
[Popup("KingWar/UIThroneAllianceGiftList")]
public sealed class UIThroneWarGiftRecordList : BasePopup
{
    [PopupText("Root/Title/TitleText", "KingWar_Reward_Record_Title")] Text title;
    [PopupField("Root/ScrollView")] ScrollViewPro list;
    [PopupField("Root/Empty")] SceneObject empty;

    static IReadOnlyList<KingWarRecord> Gifts => GameData.I.ThroneWarData.ThroneWarGiftRecordList;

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

        var kind = CH<CKingWarRreward>.I(gift.cfgID);
        new PlayerIconWidget(row.Child("Item/Head_q5")).InitData(gift.head);
        row.Get<Text>("Item/Name").Value = LThroneWar.NameOf(gift.head, gift.unionNickname);
        row.Get<Text>("Item/Desc").Value = LocalizationMgr.Format("KingWar_Reward_Record_Desc", LocalizationMgr.Get(kind?.Name ?? ""), "1");
        row.Get<Text>("Item/Time").Value = Skeln.Common.ConvertUnixTimeStampToDateTime(gift.sendTs).ToString("yyyy-MM-dd HH:mm:ss", CultureInfo.InvariantCulture);
        if (kind != null) UIHelper.SetRawImage(row.Get<RawImage>("Item/Icon"), kind.Icon, "KingWar");
    }
}
