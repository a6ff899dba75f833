namespace UI;

/// <summary>The alliance's chest: its level and keys, and the number of big chests that the player can open.</summary>
public sealed class AllianceChest(SceneObject root) : WindowPart<UIAllianceGift>(root)
{
    [PopupField("Img/ChestRoot")] Animation clip;
    [PopupField("Img/red/Text")] Text count;
    [PopupField("Level")] Text level;
    [PopupField("Key/Num")] Text keys;
    [PopupField("Slider")] Slider experienceBar;
    [PopupField("Slider/Text")] Text experience;

    float lastClickTime;

    static AllianceGiftGameData Gifts => AllianceGiftGameData.I;

    /// <summary>Animates the keys and points gained from gifts, which fly to the chest.</summary>
    public void FlyGains(int keyCount, int expCount, Vector3 start)
    {
        Fly(ConfigID.UnionGiftKey, keyCount, keys);
        Fly(ConfigID.UnionGiftExp, expCount, experience);

        void Fly(int item, int count, Text target)
        {
            if (count < 1) return;

            var gain = new TypIDVal { typ = AssetType.Item, ID = item, val = count };
            UIHelper.FlyUnionGiftItems(gain, start, target.Transform.Position);
        }
    }

    protected override void OnLoad()
    {
        rootObj.Child("Info")
            .OnClick(() => PopupManager.I.ShowPanel<UIAllianceGiftRule>(new UIAllianceGiftRuleData { rules = "Union_Gift_Tips" }));
        rootObj.Child("Img").OnClick(Open, unless: Reason.None);
    }

    protected override void OnShown() => Refresh();

    [PopupEvent(TEventType.UnionGiftInfoAck)]
    [PopupEvent(TEventType.ReceiveBigChestsAck)]
    void Refresh()
    {
        clip.Enabled = Gifts.UnionBigChests.Count > 0;
        UIAllianceGift.ShowCount(count, Gifts.UnionBigChests.Count);
        if (Gifts.CurChestMeta is not { } row) return;

        bool isHighest = Gifts.Level >= Gifts.ChestMaxLevel;
        level.Value = $"Lv.{Gifts.Level}";
        keys.Value = $"{Gifts.Key}/{row.Needkey}";
        experienceBar.Value = isHighest ? 1 : Gifts.Exp / (float)row.Needexperience;
        experience.Value = isHighest ? LocalizationMgr.Get("UI_Common_Max_Text") : $"{Gifts.Exp}/{row.Needexperience}";
    }

    void Open()
    {
        if (!UIHelper.CheckClick(ref lastClickTime)) return;

        if (!Gifts.ReceiveBigChests(OnOpened)) FloatTips.FloatKey("Union_Gift_No_Key");
    }

    /// <summary>Shows the chest's contents, even if the player has closed the window in the meantime.</summary>
    static void OnOpened(ReceiveBigChestAck answer)
    {
        if (answer.err != ErrCodeSuccess) return;

        if (answer.assets is [])
        {
            D.Error("OnReceiveBigChestsAck error rewards.assets.Count = 0");
            return;
        }

        UIAllianceGift.ShowPrizes(new() { rewards = UIHelper.FormtRewards(answer.assets) });
    }
}
