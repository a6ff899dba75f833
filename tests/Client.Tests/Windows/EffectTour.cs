using static Client.Tests.EffectTests;
using static Client.Tests.Goods;

namespace Client.Tests;

/// <summary>Pictures of flying effects on their way.</summary>
public class EffectTour
{
    static readonly Dictionary<string, Action<WindowStage>> Stops = new()
    {
        ["rewards-flying"] = stage =>
        {
            var window = WndMgr.AddProxy<UIObjectFly>();
            window.FlyVmEffect(GameCurrencyEnum.CURRENCY_GOLD, 1000, new Vector3(-2, 0, 0));
            window.FlyVmEffect(GameCurrencyEnum.CURRENCY_DIAMOND, 5, new Vector3(2, -2, 0));
            window.FlyItemEffect(new ItemData(GoldPack, 3), new Vector3(-2, -5, 0));
            window.FlyHeroRewardEffect(Lamplighter, null, null);
            stage.Seconds(.7f);
        },
        ["icons-note-light"] = stage =>
        {
            UIIconEffectMgr.CreateIconEffect(GoldIcon, 8, new(-2, 3, 0), new(0, -8, 0), needRotation: true);
            UIIconEffectMgr.CreateIconTxtEffect([GoldIcon, DiamondIcon], ["+1,250", "+5"], new(2, 1));
            UIIconEffectMgr.CreateUIParticleEffect(new(-4, -6, 0), new(3, -2, 0));
            stage.Seconds(.35f);
        },
        ["damage"] = stage =>
        {
            var window = stage.OpenWindow<HurtFlyText>();
            for (int colour = 1; colour <= 7; colour++)
                window.ShowHurtNum(new(colour % 2 * 4 - 2, colour * 1.5f - 6, 0), 137 * colour, colour, isCrit: colour == 2);
            stage.Seconds(.4f);
        },
        ["coin"] = stage =>
        {
            var counter = new Vector3(2, 6, 0);
            stage.OpenWindow<GoldFly>().FlyGold(new(-2, -3, 0), 70, counter, counter, counter, new SceneObject("Counter").Transform);
            stage.Seconds(1.35f);
        },
        ["tower-and-copy"] = stage =>
        {
            var window = stage.OpenWindow<FlyTowerPanel>();
            window.FlyTower(new(-3, 5, 0));
            window.FlyCompose(new(3, 5, 0));
            var model = window.GetChild("Root/Model/compose_fly");
            WndMgr.Show<UICommonFly>(new UICommonFlyData { template = model, startpos = new(-3, -6, 0), endpos = new(3, -4, 0) });
            stage.Seconds(.5f);
        },
        ["chest"] = stage =>
        {
            var sheet = stage.OpenTemplate("Samples/Loot");
            sheet.Get<TreasureChestTextInfo>("Amount").InitMoneyInfo(1, null);
            stage.Seconds(1.1f);
            sheet.Get<TreasureChestInfo>("Chest").InitHurtInfo(new(-200, -300), null);
            stage.Seconds(1.3f);
        },
        ["map-prize"] = stage =>
        {
            WorldSwitchMgr.I.ShowWorldType = WorldTypeEnum.WORLD;
            Game.Level.GameLevelDrop.OnSkillDrop(GoldPack, default);
            stage.Seconds(1);
        },
        ["bag"] = stage =>
        {
            WndMgr.AddProxy<UIObjectFly>();
            stage.OpenPanel<UIGetRewardList>(new UIGetRewardListData { rewards = Items(3), isShowBag = true }).OnClickOk();
            stage.Seconds(.9f);
        },
        ["one-reward"] = stage => ShowDraw(stage, rewards: 1),
        ["four-rewards"] = stage => ShowDraw(stage, rewards: 4),
    };

    public static TheoryData<string> Names => [.. Stops.Keys];

    [Theory]
    [MemberData(nameof(Names))]
    public void Picture(string name) => WindowStage.Picture($"effects-{name}", stage =>
    {
        // A level's camera, with the same units as the interface.
        var level = new SceneObject("Level") { Tag = "DiziCamera" }.Add<Camera>();
        level.Orthographic = true;
        level.HalfHeight = 9.6f;
        level.Mask = 0;
        level.Clear = CameraClear.Depth;
        level.Transform.Position = new(0, 0, -10);
        Stops[name](stage);
    });

    static void ShowDraw(WindowStage stage, int rewards)
    {
        UIShowRewardMgr.I.Init();
        UIShowRewardMgr.I.ShowReward(Items(rewards));
        stage.Settle();
    }
}
