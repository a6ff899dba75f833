using Game.Level;

namespace Testing;

/// <summary>What a player does before that which a test is about.</summary>
static class OnTheWay
{
    extension(PlayDriver game)
    {
        /// <summary>Later players are shown an offer at each start.</summary>
        public void CloseOffers()
        {
            game.Seconds(1);
            PopupManager.I.ClearAllDeepUI();
            game.Seconds(.5f);
        }

        /// <summary>Agrees to all that is announced after a won stage.</summary>
        public void HearNews()
        {
            const string Agree = "UnlockPanel/Canvas/CloseButton";
            for (game.Seconds(3); game.IsShown(Agree); game.Seconds(3)) game.Click(Agree);
        }

        /// <summary>The first alliance that takes anybody.</summary>
        public void JoinAlliance()
        {
            game.TakeName();
            LAllianceMgr.I.QuicklyJoinUnionReq();
            game.Within(10, () => LPlayer.I.IsPlayerInUnion());
            game.Seconds(1);
        }

        /// <summary>To another tab of the menu, until no clouds are left over it.</summary>
        public void OpenTab(string tab)
        {
            game.Click($"Menu/{tab}");
            game.Seconds(1);
            game.Within(15, () => !game.IsShown("CloudEffect(Clone)"));
        }

        /// <summary>An alliance of the player's own, with nobody else in it. It is called Willows.</summary>
        public Alliance FoundAlliance()
        {
            game.Grant(Amount.Diamonds(1000));
            game.TakeName();
            LAllianceCreate.I.CreateUnionReq(
                "WILL", "Willows", "We grow slowly, but we grow.", LAllianceMgr.I.RandomUnionFlagDisplayInfo(),
                needApply: false, lang: 1, limitLv: 1);
            game.Within(10, () => LPlayer.I.IsPlayerInUnion());
            return game.Feature<AllianceBookFeature>().Open(LPlayer.I.UnionID)!;
        }

        /// <summary>Makes the player the leader of his alliance.</summary>
        public void LeadAlliance()
        {
            var alliance = game.Feature<AllianceBookFeature>().OpenOf(game.Player.Id)!;
            alliance.Leader.Rank = 1;
            alliance.Find(game.Player.Id)!.Rank = Member.LeaderRank;
            game.Feature<AllianceFeature>().Tell(alliance);
        }

        /// <summary>To the world map, until the player's city is in sight and the clouds are gone.</summary>
        public void GoToMap()
        {
            game.Click("Menu/World");
            game.WaitForMap();
        }

        /// <summary>The same from any screen, even if the menu is covered.</summary>
        public void SwitchToMap()
        {
            MainTabs.Switch(MainMenuConst.WORLD);
            game.WaitForMap();
            game.Seconds(1);
        }

        void WaitForMap() =>
            game.Within(20, () => RMapEntityManager.I.GetOwnerCity() != null && !game.IsShown("CloudEffect(Clone)"));

        /// <summary>To a thing on the map, until it is there.</summary>
        public void FlyTo(long id, Vector3 place)
        {
            RMap.FlyTo(place, forceMoving: true);
            game.Within(10, () => RMapEntityManager.I.GetEntity(id) != null);
            game.Seconds(1);
        }

        /// <summary>Clicks on a thing on the map, wherever it stands in the picture.</summary>
        public void ClickOnMap(long id) => RMapEntityManager.I.GetEntity(id)!.OnClick();

        /// <summary>Flies there first.</summary>
        public void ClickOnMap(long id, Vector3 place)
        {
            game.FlyTo(id, place);
            game.ClickOnMap(id);
            game.Seconds(1.5f);
        }

        /// <summary>One of the weakest monsters near the player's city.</summary>
        public WildThing WeakMonster() =>
            game.Feature<WildFeature>().Near(game.Player.City.Place!, 60, thing => thing is { IsPoint: false, Level: 1 }).First();

        /// <summary>The nearest gold mine of the first level.</summary>
        public WildThing GoldMine()
        {
            const int firstMine = 13340101;
            return game.Feature<WildFeature>().Near(game.Player.City.Place!, 800, thing => thing.Row == firstMine).First();
        }

        /// <summary>Lets a monster appear for an hour, that many units from the player's city.</summary>
        public WildThing PlaceMonster(int row, int units = 20, int level = 1) =>
            game.Feature<WildFeature>().Place(game.Player.City.Place!, units, row, level, TimeSpan.FromHours(1))!;

        /// <summary>Ground of nobody with nothing on it, as near as can be to where that many units lead from the player's city.</summary>
        public Vector3 FreeNearHome(float x, float z, int radius) => game.Feature<GroundFeature>()
            .FreeNear(game.Player.City.Place!.Moved(x, z), radius, place => game.Feature<LandFeature>().OwnerOf(place) == 0
                && game.Feature<MapViewFeature>().HasRoom(game.Player, place, radius))!.WorldPosition;

        /// <summary>Accepts a visit to the merge field.</summary>
        public void EnterField()
        {
            const string offer = "AdShopEventObj/AdShopEvent", take = "Root/Button";
            game.UntilHud();
            game.Feature<FieldOfferFeature>().OfferNow(game.Player, FieldOfferFeature.VisitOffer);
            game.Click(offer, within: 10);
            game.Click(take, within: 10);
            game.Within(10, () => FieldVisit.I.IsOn);
            game.Seconds(1);
        }

        /// <summary>A popup; for an older window ask <c>WndMgr.IsUIShow</c>.</summary>
        public void WaitFor<T>() where T : BasePopup
        {
            game.Within(10, () => PopupManager.I.IsOnTop<T>());
            game.Seconds(.6f);
        }
    }
}
