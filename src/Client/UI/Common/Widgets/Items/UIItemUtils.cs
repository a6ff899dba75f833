/*
 * Draws rewards from data in two forms, TypIDVal and the table type CValTypId_isi, on cells whose
 * nodes GetReward collects into a RewardItem. The SetSingleReward overloads all lead to Fill,
 * which takes the appearance from RewardLook, writes it to the cell and adds the click that
 * explains the reward. SetArmy and SetAwardIconData work on their nodes directly, without a
 * RewardItem. The two internal helpers deal with the stars and the tip panel of hero equipment.
 */
using Dizi.UI;
using RewardItem = UI.UIMailBattleReport.RewardItem;

namespace Public;

/// <summary>Fills reward cells of the older kind, and the cards of soldiers.</summary>
public static class UIItemUtils
{
    /// <param name="style">Node with the frame: 0 is "BGBlack", 1 "Frame" (the only one used), 2 as in the item cell, others the
    /// cell.</param>
    public static RewardItem GetReward(SceneObject? rewardItemGo, int style = 1)
    {
        // Style 2 changes the names of the icon and count nodes as well as the frame; the other
        // styles share "sp_icon" and "OwnFront".
        bool isItemCell = style == 2;
        string frame = style switch
        {
            0 => "BGBlack",
            1 => "Frame",
            2 => "Quality",
            _ => "",
        };
        return new()
        {
            _root = rewardItemGo,
            _icon = UIHelper.GetComponent<Image>(rewardItemGo, isItemCell ? "Icon" : "sp_icon"),
            _num = UIHelper.GetComponent<Text>(rewardItemGo, isItemCell ? "Count" : "OwnFront"),
            _backNum = UIHelper.GetComponent<Text>(rewardItemGo, "OwnBack"),
            _qualityBG = UIHelper.GetComponent<Image>(rewardItemGo, frame),
            descRootObj = UIHelper.GetChild(rewardItemGo, "Time"),
            descText = UIHelper.GetComponent<Text>(rewardItemGo, "Time/Text"),
            star = UIHelper.GetChild(rewardItemGo, "StarRect/Star"),
        };
    }

    public static void SetSingleReward(SceneObject? rewardItemGo, TypIDVal reward, bool addTipsEvent = true, int minUnit = 0) =>
        SetSingleReward(GetReward(rewardItemGo), reward, addTipsEvent, minUnit);

    public static void SetSingleReward(SceneObject? rewardItemGo, CValTypId_isi reward, bool addTipsEvent = true) =>
        SetSingleReward(GetReward(rewardItemGo), reward, addTipsEvent);

    /// <summary>Equipment from a table has no stars and only a plain tip.</summary>
    public static void SetSingleReward(RewardItem item, CValTypId_isi reward, bool addTipsEvent = true)
    {
        // Fill uses this flag both for the stars and for the choice of tip, so clearing it in the
        // copy switches off both. The table reward is converted so that the two data forms share
        // one path.
        var look = RewardLook.Of(reward.Typ, reward.Id) with { IsEquipment = false };
        Fill(item, GameUtils.ConvertType(reward), look, addTipsEvent, minUnit: 0);
    }

    /// <param name="minUnit">Amounts up to this are shown in full.</param>
    public static void SetSingleReward(RewardItem item, TypIDVal reward, bool addTipsEvent = true, int minUnit = 0) =>
        Fill(item, reward, RewardLook.Of(reward.typ, reward.ID), addTipsEvent, minUnit);

    public static void SetArmy(SceneObject? go, int id, bool lvUpActive = false)
    {
        // Without a row only the head gets a placeholder, and the rest of the card keeps what it
        // showed before. A missing card ends up here too.
        if (go != null && CH<CArmy>.I(id) is { } row)
            SetArmy(go, row, lvUpActive);
        else
            UIHelper.SetPlaceholder(UIHelper.GetComponent<Image>(go, "Head"), $"soldier {id}");
    }

    public static void SetArmy(SceneObject go, CArmy armyCfg, bool lvUpActive = false)
    {
        UICmpTools.SetSoldierIconImg(go.Find<Image>("Head"), armyCfg.Icon);
        UICmpTools.SetSoldierRankImg(go.Find<Image>("Quality"), armyCfg.Rarity);
        // In this table Quality is the soldier's level, while Rarity decides the rank picture and
        // the colour behind the level.
        new CompSoldierStar(go.Child("Lv")).SetLv(armyCfg.Quality);
        go.Find<Image>("Lv/bg")?.Color = UIHelper.GetArmyRarityColor(armyCfg.Rarity);
        go.FindChild("lvUp")?.Active = lvUpActive;
        go.FindChild("mask")?.Active = false;
    }

    /// <summary>Fills a list row whose cell is named "Item". Soldiers have no count.</summary>
    public static void SetAwardIconData(SkelnLoopListViewItem listItem, CValTypId_isi data)
    {
        var row = listItem.SceneObject;
        var look = RewardLook.Of(data.Typ, data.Id);
        look.ShowIcon(row.Find<Image>("Item/Icon"), asyncMode: true);
        look.ShowFrame(row.Find<Image>("Item/Quality"));
        // A reward of 5 shows "x5". A soldier is recognised by a level above 0 and gets an empty
        // text, which also clears the count left by an earlier use of the row.
        UIHelper.SetText(row, "Item/Count", look.SoldierLevel > 0 ? "" : $"x{data.Val}");
    }

    internal static void SetEquipStars(SceneObject? stars, int equipId, bool show)
    {
        stars.Alive?.Active = show;
        // The number of stars comes from the equipment's row. Without a row the list isn't
        // refilled, but the node's visibility has already been set.
        if (show && CH<CR8HeroEquip>.I(equipId) is { } row) UIHelper.FillList(stars, row.Star);
    }

    internal static void ShowEquipTips(int equipId) =>
        PopupManager.I.ShowPanel<UIHeroEquipTips>(new UIHeroEquipTipsData { equipId = equipId });

    static void Fill(RewardItem item, TypIDVal reward, RewardLook look, bool addTipsEvent, int minUnit)
    {
        item.Reset();
        look.ShowIcon(item._icon);
        look.ShowFrame(item._qualityBG);
        item.SetStar(reward.ID, look.IsEquipment);
        UIHelper.SetItemEffect(item._root, look.Glows, look.Quality);

        item.SetAmount(UIHelper.AmountText(reward.val, minUnit));
        item.SetDesc(look.Tag);
        item._name.Alive?.Value = look.Name;
        // Rewards other than items get an empty summary, so that a reused cell doesn't keep the
        // text of the last item.
        UIHelper.SetSummary(item._root, reward.typ == AssetType.Item ? ItemData.GetSummary(reward.ID) : "");
        if (!addTipsEvent) return;

        // The equipment panel is only chosen if the id has a row; otherwise the click shows the
        // plain tip. Each handler captures the reward or look of this call, so a cell must be
        // filled again for its tip to change.
        if (look.IsEquipment && CH<CR8HeroEquip>.I(reward.ID) != null)
            item._root.OnClick(() => ShowEquipTips(reward.ID));
        else
            item._root.OnClick(() => look.ShowTip(item._root!.Transform));
    }
}
