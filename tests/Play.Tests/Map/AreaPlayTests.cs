using cspb;
using Game.Data;
using LocalServer;
using Render;
using Testing.City;

namespace Testing.Area;

/// <summary>An alliance takes an area of the world, from its guards to its gold.</summary>
public sealed class AreaPlayTests
{
    static AllianceWarGameData War => GameData.I.AllianceData.AllianceWarData;

    [Fact]
    public void A_member_takes_an_area_and_sees_it_turn_green() => Play.AtStage(24, game =>
    {
        LAllianceMgr.I.QuicklyJoinUnionReq();
        game.Within(10, () => LPlayer.I.IsPlayerInUnion() && PopupManager.I.FindPopup<UIPlayerReName>() != null);
        PopupManager.I.ClosePopup<UIPlayerReName>();
        game.Click("Menu/World");
        game.Within(20, () => RMapEntityManager.I.GetEntity(LPlayer.I.MainCityID) != null && !game.IsShown("CloudEffect(Clone)"));

        var areas = game.Feature<AreaFeature>();
        var row = areas.Rows.First(row => row.Level == 1 && areas.Look(row.Id).IsGuarded);
        long id = AreaFeature.IdOf(row.Id);
        game.Within(10, () => War.GetCentralCityInfo(row.Id) != null);
        RMap.JumpIntoTargetPosition(row.BuildingCoordX, row.BuildingCoordY - 15, null, forceMoving: true);
        game.Within(10, () => RMapEntityManager.I.GetEntity(id) != null);
        game.Seconds(2);
        RMapEntityManager.I.GetEntity(id)!.OnClick();
        game.WaitFor<UIAllianceWarBuilding>();
        game.Seconds(1);
        Tour.Add("areas-1-guards");

        // Others have worn them down already.
        areas.Open(row.Id).GuardsLost = 5_900;
        areas.Open(row.Id).HurtAt = game.Player.NowMilliseconds;
        areas.Tell(row.Id);
        game.Seconds(.5f);
        game.Click("BtnGroup/AttackBtn");
        game.Seconds(1);
        Tour.Add("areas-2-sending");
        game.Click("Button/btn_ye");
        game.Within(5, () => game.Player.Marches.All.Count == 1);
        game.Within(150, () => War.GetCentralCityInfo(row.Id)!.IsSelfAllianceOccupying);
        game.Seconds(2);
        Tour.Add("areas-3-taking");
        RMapEntityManager.I.GetEntity(id)!.OnClick();
        game.WaitFor<UIAllianceWarBuilding>();
        game.Seconds(1);
        Tour.Add("areas-4-taking");
        game.Click("BtnGroup/RankBtn");
        game.WaitFor<UIAllianceWarNpcDamageRank>();
        game.Seconds(1);
        Tour.Add("areas-5-damage");
        PopupManager.I.ClosePopup<UIAllianceWarNpcDamageRank>();

        PopupManager.I.ShowPanel<UIAllianceWarRank>(War.GetCentralCityInfo(row.Id));
        game.WaitFor<UIAllianceWarRank>();
        game.Seconds(1);
        Tour.Add("areas-b-ranking");
        PopupManager.I.ClosePopup<UIAllianceWarRank>();

        // An hour later.
        areas.Give(game.Player, row.Id, LPlayer.I.UnionID, game.Player.NowMilliseconds);
        game.Within(5, () => War.IsOwnerCentralCityInfo(row.Id));
        game.Seconds(2);
        Tour.Add("areas-6-ours");
        RMapEntityManager.I.GetEntity(id)!.OnClick();
        game.WaitFor<UIAllianceWarBuilding>();
        game.Seconds(1);
        Tour.Add("areas-7-ours");
        game.Click("BtnGroup/GarrisonBtn");
        game.WaitFor<UIAllianceWarCollect>();
        game.Seconds(1);
        Tour.Add("areas-8-inside");
        game.Click("TipBtn");
        game.Within(2, () => FloatTips.UIInstance.CurrentText is { Length: > 0 });
        Tour.Add("areas-8-speed");
        PopupManager.I.ClosePopup<UIAllianceWarCollect>();

        PopupManager.I.ShowPanel<UIAllianceWarTerritoryList>();
        game.WaitFor<UIAllianceWarTerritoryList>();
        game.Seconds(1);
        Tour.Add("areas-9-forts");
        game.Click("Root/TopBar/Tab/tabs/tab3");
        game.Seconds(1);
        Tour.Add("areas-a-list");
        PopupManager.I.ClosePopup<UIAllianceWarTerritoryList>();

        PopupManager.I.ShowPanel<UIAllianceWarNpcReward>(new UIAllianceWarNpcRewardData { rewardCfgId = War.GetCentralCityInfo(row.Id)!.BuildingCfg!.NPCWarReward });
        game.WaitFor<UIAllianceWarNpcReward>();
        game.Seconds(1);
        Tour.Add("areas-c-prizes");
        PopupManager.I.ClosePopup<UIAllianceWarNpcReward>();

        UIMainPopup.I!.OndrawHighMapClick();
        game.Seconds(2);
        WndMgr.Show<UIAllianceWarArea>();
        game.Seconds(2);
        Tour.Add("areas-d-map");
    }, window: true);
}
