using Game.Level;

namespace Testing;

/// <summary>Steps that a player takes before the part that a test is about.</summary>
static class OnTheWay
{
    extension(PlayDriver game)
    {
        /// <summary>Closes the offers that players see at each start from a certain stage on.</summary>
        public void CloseOffers()
        {
            game.Seconds(1);
            PopupManager.I.ClearAllDeepUI();
            game.Seconds(.5f);
        }

        /// <summary>Confirms everything that is announced after a won stage.</summary>
        public void DismissNews()
        {
            const string Agree = "UnlockPanel/Canvas/CloseButton";
            for (game.Seconds(3); game.IsShown(Agree); game.Seconds(3)) game.Click(Agree);
        }

        /// <summary>Joins an alliance that admits players immediately.</summary>
        public void JoinAlliance()
        {
            game.ChooseName();
            LAllianceMgr.I.QuicklyJoinUnionReq();
            game.Within(10, () => LPlayer.I.IsPlayerInUnion());
            game.Seconds(1);
        }

        /// <summary>Opens another tab of the menu, and waits until the clouds over it are gone.</summary>
        public void OpenTab(string tab)
        {
            game.Click($"Menu/{tab}");
            game.Seconds(1);
            game.Within(15, () => !game.IsShown("CloudEffect(Clone)"));
        }

        /// <summary>Founds an alliance called Willows, with the player as its only member.</summary>
        public Alliance FoundAlliance()
        {
            game.Grant(Amount.Diamonds(1000));
            game.ChooseName();
            LAllianceCreate.I.CreateUnionReq(
                "WILL", "Willows", "We grow slowly, but we grow.", LAllianceMgr.I.RandomUnionFlagDisplayInfo(),
                needApply: false, lang: 1, limitLv: 1);
            game.Within(10, () => LPlayer.I.IsPlayerInUnion());
            return game.Feature<AllianceBookFeature>().Open(LPlayer.I.UnionID)!;
        }

        /// <summary>Makes the player the leader of their alliance.</summary>
        public void LeadAlliance()
        {
            var alliance = game.Feature<AllianceBookFeature>().OpenAllianceOf(game.Player.Id)!;
            alliance.Leader.Rank = 1;
            alliance.Find(game.Player.Id)!.Rank = Member.LeaderRank;
            game.Feature<AllianceFeature>().Notify(alliance);
        }

        /// <summary>Opens the world map, and waits until the player's city is in view and the clouds are gone.</summary>
        public void GoToMap()
        {
            game.Click("Menu/World");
            game.WaitForMap();
        }

        /// <summary>Like <c>GoToMap</c>, but works from any screen, even if the menu is covered.</summary>
        public void SwitchToMap()
        {
            MainTabs.Switch(MainMenuConst.WORLD);
            game.WaitForMap();
            game.Seconds(1);
        }

        void WaitForMap() =>
            game.Within(20, () => RMapEntityManager.I.GetOwnerCity() != null && !game.IsShown("CloudEffect(Clone)"));

        /// <summary>Moves the camera to an object on the map, and waits until it is there.</summary>
        public void FlyTo(long id, Vector3 place)
        {
            RMap.FlyTo(place, forceMoving: true);
            game.Within(10, () => RMapEntityManager.I.GetEntity(id) != null);
            game.Seconds(1);
        }

        /// <summary>Clicks an object on the map, wherever it is on the screen.</summary>
        public void ClickOnMap(long id) => RMapEntityManager.I.GetEntity(id)!.OnClick();

        /// <summary>Moves the camera to the object and clicks it.</summary>
        public void ClickOnMap(long id, Vector3 place)
        {
            game.FlyTo(id, place);
            game.ClickOnMap(id);
            game.Seconds(1.5f);
        }

        /// <summary>Returns one of the weakest monsters near the player's city.</summary>
        public WildThing WeakMonster() =>
            game.Feature<WildFeature>().FindNear(game.Player.City.Place!, 60, thing => thing is { IsPoint: false, Level: 1 }).First();

        /// <summary>Returns the nearest level 1 gold mine.</summary>
        public WildThing GoldMine()
        {
            const int firstMine = 13340101;
            return game.Feature<WildFeature>().FindNear(game.Player.City.Place!, 800, thing => thing.Row == firstMine).First();
        }

        /// <summary>Places a monster for an hour, at about the given distance from the player's city.</summary>
        public WildThing PlaceMonster(int row, int units = 20, int level = 1) =>
            game.Feature<WildFeature>().Place(game.Player.City.Place!, units, row, level, TimeSpan.FromHours(1))!;

        /// <summary>
        /// Returns free ground without an owner, as close as possible to the given offset from the player's city.
        /// </summary>
        public Vector3 FindFreeSpotNearHome(float x, float z, int radius) => game.Feature<GroundFeature>()
            .FindFreeNear(game.Player.City.Place!.Moved(x, z), radius, place => game.Feature<LandFeature>().OwnerOf(place) == 0
                && game.Feature<MapViewFeature>().HasRoom(game.Player, place, radius))!.WorldPosition;

        /// <summary>Accepts an offer to visit the merge field, and waits until the visit has started.</summary>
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

        /// <summary>Waits for a popup. For an older window, use <c>WndMgr.IsUIShow</c>.</summary>
        public void WaitFor<T>() where T : BasePopup
        {
            game.Within(10, () => PopupManager.I.IsOnTop<T>());
            game.Seconds(.6f);
        }
    }
}
