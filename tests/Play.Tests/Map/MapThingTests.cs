using Skeln.Map;

namespace Testing;

/// <summary>Buttons that all popups of map entities share.</summary>
public sealed class MapThingTests
{
    const int Golem = NpcTroopClass.RuinMonster, Altar = 2;

    [Fact]
    public void A_map_object_is_saved_under_its_name_and_can_be_shared_with_the_alliance() => Play.AtStage(24, game =>
    {
        game.JoinAlliance();
        game.GoToMap();
        game.Within(20, () => LChatRoomMgr.I.IsRoomConnected(LChatRoomMgr.I.SelfUnionChatRoomID) && LAllianceTerritoryBuilding.I.HaveFort);
        var golem = game.PlaceMonster(Golem);
        var mine = game.GoldMine();
        var altar = CH<CRandomMapUnit>.RawList().First(unit => unit.Type == Altar);
        var fort = LAllianceTerritoryBuilding.I.Forts[0];

        Expect("Thunder golem", ShareDataTypeEnum.Rally, golem.Id, golem.Place.WorldPosition);
        Expect("Gold mine", ShareDataTypeEnum.Gather, mine.Id, mine.Place.WorldPosition);
        Expect("Altar of roads", ShareDataTypeEnum.FavoritesPos, altar.Id, altar.Pos);
        Expect("Oak fortress", ShareDataTypeEnum.FavoritesPos, fort.id, fort.coord.WorldPosition);

        void Expect(string name, ShareDataTypeEnum kind, long id, Vector3 place)
        {
            game.ClickOnMap(id, place);

            game.Click("StarBtn");
            game.WaitFor<UIFavoritesTipsPanel>();
            var kept = (UIFavoritesTipsData)PopupManager.I.FindPopup<UIFavoritesTipsPanel>()!.Data!;
            Assert.Equal((name, (int)place.X, (int)place.Z), (kept.desc, kept.x, kept.z));
            game.Back();
            game.Seconds(.5f);

            int before = Own().Count();
            game.Click("ShareBtn");
            game.Within(10, () => Own().Count() > before);
            var told = CustomContent.Read(Own().Last().rawMessage.payload!.userDefinedPayloadValue!.data)!
                .shareCoordinateContentValue!.shareCoordinateData;
            Assert.Equal((name, kind, kept.x, kept.z), (told.unitName, (ShareDataTypeEnum)told.shareType, told.coordX, told.coordY));
            game.Back();
            game.Seconds(.5f);
        }

        static IEnumerable<WrapedMessage> Own() =>
            LChatMessageMgr.I.GetChannelRecord(LChatRoomMgr.I.SelfUnionChatRoomID!).Where(line => line.isSelfSend);
    });
}
