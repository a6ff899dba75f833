namespace Client.Tests;

/// <summary>Rows that list ways to get more of an item, each with the one matching button.</summary>
public class OfferTests
{
    const string Parts = "Samples/OfferParts";
    const int Pack = 102002;

    static readonly TypIDVal Diamonds = new() { typ = AssetType.Vm, ID = ConfigID.VM_Diamond, val = 1200 };

    [Theory]
    [InlineData(ShopBtnTypeEnum.Desc, "Desc")]
    [InlineData(ShopBtnTypeEnum.MoneyDesc, "Cost")]
    [InlineData(ShopBtnTypeEnum.Free, "AdBuy")]
    [InlineData(ShopBtnTypeEnum.RealMoney, "Money")]
    public void An_item_source_shows_exactly_one_button(ShopBtnTypeEnum kind, string expected) => WindowStage.Run(stage =>
    {
        int clicks = 0;
        var row = stage.OpenTemplate(Parts).Child("Root/Prop");
        PlayerAssetsMgr.I.Init();
        new PropInfoWidget(row).SetData(new()
        {
            shopBtnTypeEnum = kind, btnDesc = "Go", vmData = new(ConfigID.VM_Diamond, 0), clickBtnCallBack = () => clicks++,
            rewards = [Diamonds],
        });
        stage.Frames(2);
        stage.Click(row.Child($"Button/{expected}"));

        Assert.Equal([expected], row.Child("Button").Children.Where(button => button.Active).Select(button => button.Name));
        Assert.Equal([true, false, false], row.Child("UseIcons").Children.Select(cell => cell.Active));
        Assert.Equal(1, clicks);
    });

    [Fact]
    public void A_pack_with_diamonds_shows_its_contents_and_its_price() => WindowStage.Picture("offer-rows", stage =>
    {
        GiftGameData.I.SetOffers(
        [
            new GiftList
            {
                gifts = [new() { id = Pack, type = (int)GiftTypeEnum.Diamond, price = 2, rewardRoi = 240, giftShow = [Diamonds] }],
            },
        ]);
        var window = stage.OpenTemplate(Parts);
        var offer = new GetAssetPopData(
            Pack, "Diamonds", "", ShopBtnTypeEnum.Money, CfgConst.DiamondId, GameCurrencyEnum.CURRENCY_DIAMOND, isGift: true);
        new AssetInfoWidget(window.Child("Root/Asset")).SetData(offer);
        var cell = new ItemWidget_BattlePass(window.Child("Root/Pass"));
        cell.InitData(Diamonds);
        cell.ShowTip();
        stage.Settle();

        Assert.Equal("☀2", window.Get<Text>("Root/Asset/Item/Button/Btn3/Text").Value);
        Assert.Equal("1.2K", window.Get<Text>("Root/Pass/Num").Value);
    });

    [Fact]
    public void A_gift_box_toggles_between_its_chest_and_its_contents() => WindowStage.Picture("gift-box", stage =>
    {
        GiftInfo pack = new()
        {
            id = Pack, type = (int)GiftTypeEnum.Daily, price = 2, diamond = 1200, rewardValue = 4800, giftShow = [Diamonds],
        };
        GiftGameData.I.SetOffers([new GiftList { gifts = [pack] }]);
        var box = stage.OpenTemplate(Parts).Child("Root/Box");
        new GiftBoxWidget(box).SetData(GiftGameData.I.GetPeriodGiftData(Pack)!);
        stage.Settle();
        Assert.Equal(("Contents worth 4,800 diamonds", "1,200 diamonds"), (stage.Text("Chest/Desc"), stage.Text("Chest/DescTitle")));

        stage.Click("Box/BG1");
        stage.Frames(2);
        Assert.Equal("1,200", stage.Text("Item/Num"));
        stage.Click("DescScroll/Content/Item");
        stage.Frames(2);
        Assert.True(stage.IsShown("Chest/Desc"));
    });
}
