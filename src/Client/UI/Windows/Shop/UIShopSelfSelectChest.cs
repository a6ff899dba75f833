namespace UI;

/// <summary>Lists the contents of a box, from which the player can choose one item.</summary>
[Popup("Hero/UIHero_lucky_chest")]
public sealed class UIShopSelfSelectChest : HistoricPopup
{
    const int ChoicesPerRow = 4;

    /// <summary>Height of a row including the gap below it, in design units.</summary>
    const float HeroRowHeight = 324, ItemRowHeight = 314;

    /// <summary>Total height above and below the rows, in design units.</summary>
    const float RowsPadding = 144;

    [PopupField("Root/Content")] RectTransform sheet;
    [PopupField("Root/Content/title")] Text title;
    [PopupField("Root/Content/ScrollView")] SkelnLoopListView list;

    /// <summary>Maximum height of the window. Beyond that, the list scrolls.</summary>
    float maxHeight;

    public override bool PopBackEnabled => true;

    ParamData Chest => (ParamData)InitData!;

    protected override void OnLoad() => maxHeight = sheet.Size.Y;

    protected override void OnPreShown()
    {
        title.Value = new ItemData(Chest.ItemId, 0).GetShowName();

        var choices = CH<CFreeChoiceBox>.RawList().Where(row => row.ItemId == Chest.ItemId && row.Award is not []).ToList();
        bool areHeroes = choices.TrueForAll(choice => CH<CItem>.I(choice.Award[0].Id)?.Class == "item_hero");
        var rows = choices.Chunk(ChoicesPerRow).ToList();
        float rowHeight = areHeroes ? HeroRowHeight : ItemRowHeight;
        sheet.Size = sheet.Size with { Y = Math.Min(rows.Count * rowHeight + RowsPadding, maxHeight) };

        list.SetItems(rows.Count, (view, index) =>
        {
            var row = view.NewListViewItem(areHeroes ? "Item_hero_row" : "Item_item_row")!;
            var grid = row.SceneObject.Get<UIGrid>();
            grid.Clear();
            foreach (var choice in rows[index])
                grid.AddItem<UIShopSelfSelectChestItem>().InitData(choice, areHeroes, Chest.Num, Ask);
            return row;
        });
    }

    void Ask(CFreeChoiceBox choice)
    {
        var chest = Chest;
        var reward = choice.Award[0];
        string question = LocalizationMgr.Format(
            "Free_Choice_Box_Window_Tips", chest.Num, title.Value, reward.Val * chest.Num, RewardLook.Of(reward.Typ, reward.Id).Name);
        UIMsgBox.Ask(LocalizationMgr.Get("MAIL_mail_pop_up_title"), question, Send);

        void Send()
        {
            var request = new FreeChoiceBoxChooseReq { cfgID = choice.Id, num = chest.Num };
            MessageMgr.SendOnce(request, answer => OnChosen(chest, answer));
        }
    }

    /// <summary>Shows the item received, even if the player has closed the window before the answer.</summary>
    void OnChosen(ParamData chest, FreeChoiceBoxChooseAck answer)
    {
        if (answer.errCode != ErrCodeSuccess) return;

        if (IsShow && Chest == chest) Close();
        PopupManager.I.ShowPanel<UIGetRewardList>(new UIGetRewardListData { rewards = answer.gainedItems });
    }

    public sealed class ParamData : PopupData
    {
        public int ItemId;

        /// <summary>Number of boxes to open. The choice applies to all of them.</summary>
        public int Num;
    }
}

/// <summary>An item in the box.</summary>
public sealed class UIShopSelfSelectChestItem : UIGridItem
{
    public SceneObject itemgo, btn;

    public void InitData(CFreeChoiceBox choice, bool isHero, int boxes, Action<CFreeChoiceBox> onClick)
    {
        var reward = choice.Award[0];
        if (isHero)
            UIHeroNewUtils.SetHeroItemData(itemgo, HeroGameData.I.GenVirtualHeroData(reward.Id, 1));
        else
            UIItemNewUtils.SetData(itemgo, new TypIDVal { typ = reward.Typ, ID = reward.Id, val = (long)reward.Val * boxes });

        btn.OnClick(() => onClick(choice));
    }
}
