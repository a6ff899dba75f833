using BenchmarkDotNet.Attributes;
using Cfg.G;
using Cfg.H;
using cspb;
using DeepUI;
using Game.Data;
using Logic;
using Skeln;
using Skeln.UI;
using Testing;
using UI;

namespace Benchmarks;

/// <summary>The gift centre with all packs on offer.</summary>
public abstract class GiftCentreBenchmarks : InterfaceBenchmarks
{
    protected abstract ShopTabEnum Tab { get; }

    protected static void Show(ShopTabEnum tab)
    {
        PopupManager.I.ShowLayer<UIGiftPop>(new UIGiftData { tabModule = tab });
        while (PopupManager.I.FindPopup<UIGiftPop>()?.IsShow != true) Stage.Step();
        Stage.Step();
    }

    protected override void Prepare()
    {
        var packs = CH<CR8Gift>.RawList().Select(row => new GiftInfo
        {
            id = row.Id, type = row.Type, name = row.Name, desc = row.Desc, asset = row.Asset, price = row.Price, param1 = row.Param1,
            diamond = row.Diamond, BuyLimit = row.BuyLimit, buyType = row.BuyType,
            invalidTime = DateTimeOffset.UtcNow.AddDays(9).ToUnixTimeSeconds(),
            giftShow = [new() { typ = Cfg.AssetType.Vm, ID = Cfg.CfgConst.DiamondId, val = row.Diamond }],
        });
        GiftGameData.I.SetOffers([new GiftList { gifts = [.. packs] }]);
        Show(Tab);
    }
}

/// <summary>Opens the gift centre for the second time, up to the finished layout.</summary>
public class GiftVisitBenchmarks : GiftCentreBenchmarks
{
    protected override ShopTabEnum Tab => ShopTabEnum.Diamond;

    [Benchmark]
    public void Visit()
    {
        PopupManager.I.FindPopup<UIGiftPop>()!.Close();
        Stage.Step();
        Show(Tab);
    }
}

/// <summary>An idle frame of an open page.</summary>
public class GiftIdleBenchmarks : GiftCentreBenchmarks
{
    protected override ShopTabEnum Tab => ShopTabEnum.Diamond;

    [Benchmark]
    public void Frame() => Stage.Step();
}

/// <summary>A frame in which the flash sale switches to the next of its forty packs.</summary>
public class FlashSaleBenchmarks : GiftCentreBenchmarks
{
    const int Packs = 40;

    SceneObject right = null!, left = null!;
    int turns;

    protected override ShopTabEnum Tab => ShopTabEnum.FlashSale;

    [Benchmark]
    public void ShowNextPack()
    {
        var arrow = turns++ / (Packs - 1) % 2 == 0 ? right : left;
        EventTriggerListener.Get(arrow).GetUIEventByType(EventTriggerType.Click)!(arrow, null!);
        Stage.Step();
    }

    protected override void Prepare()
    {
        const int kind = (int)GiftTypeEnum.Common, firstGroup = 161;
        TableSet.Current = TestTables.Shipped(Enumerable.Range(1, Packs).Select(number => new CR8Gift
        {
            Id = 900_000 + number, Type = kind, Group = firstGroup, Price = 2, Priority = number, Name = "Gift_flash_name_1",
            Asset = "pack/thunder",
            BuyLimit = 1,
        }));
        base.Prepare();
        var page = PopupManager.I.FindPopup<UIGiftPop>()!.SceneObject.Child("Root/Shop/Content/FlashSale");
        (right, left) = (page.Child("Arrows/BtnRight"), page.Child("Arrows/BtnLeft"));
    }
}

/// <summary>A frame in which the list of city skins scrolls.</summary>
public class SkinBenchmarks : InterfaceBenchmarks
{
    SkelnLoopListView list = null!;
    int frame;

    [Benchmark]
    public void ScrollFrame()
    {
        list.ContainerTrans.AnchoredPosition += new Vector2(0, frame++ / 10 % 2 == 0 ? 40 : -40);
        Stage.Step();
    }

    protected override void Prepare()
    {
        PopupManager.I.ShowLayer<UIShopSkin>(new UIShopSkinData { tab = ShopSkinEnum.externalEventSkin });
        while (PopupManager.I.FindPopup<UIShopSkin>()?.IsShow != true) Stage.Step();
        list = PopupManager.I.FindPopup<UIShopSkin>()!.SceneObject.Get<SkelnLoopListView>("Root/ScrollView1");
    }
}
