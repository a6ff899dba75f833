namespace LocalServer;

/// <summary>Announces an alliance's news in its chat room, such as new members and fallen fortresses.</summary>
sealed class AllianceNewsFeature(TableSet tables, PeopleFeature people, AllianceBookFeature book, ChatFeature chat)
{
    /// <summary>Type of message by which clients recognise an alliance's notices.</summary>
    const int NoticeKind = 2;

    readonly Dictionary<string, Phrase> phrases = [];

    public void OnMemberMoved(Player player, MemberMoved moved)
    {
        string news = moved.Move switch
        {
            // The default name of a player who hasn't chosen one yet means nothing to the others.
            MemberMove.Joined when people.FindPerson(moved.PersonId)?.Player is { Biography.FreeRenames: > 0 } =>
                "Union_news_joined_unnamed",
            MemberMove.Joined => "Union_news_joined",
            MemberMove.Removed => "Union_news_removed",
            _ => "Union_news_left",
        };
        Announce(player, moved.AllianceId, moved.PersonId, GetPhrase(news));
    }

    public void OnMemberRanked(Player player, MemberRanked change) =>
        Announce(player, change.AllianceId, change.PersonId, GetPhrase("Union_news_ranked"), change.Rank);

    public void OnFallen(Player witness, LandBuildingFallen fallen)
    {
        var name = Phrases.Named(tables, tables.Get<CUnionTerritory>(fallen.Row).Name);
        Notify(fallen.AllianceId, GetPhrase("Union_news_land_lost"), fallen.VictorId);
        Notify(fallen.VictorId, GetPhrase("Union_news_land_razed"), fallen.AllianceId);

        void Notify(long allianceId, Phrase news, long otherId)
        {
            if (book.Find(allianceId) is not { } alliance || !book.PlayersIn(alliance).Any()) return;
            if (people.FindPerson(alliance.Leader.Id) is not { } leader) return;

            string tag = book.CardOf(otherId)?.Tag ?? "";
            object[] place = [fallen.Place.X / 1000, fallen.Place.Z / 1000];
            Announce(witness, allianceId, leader, news, [name.English, tag, .. place], [name.Chinese, tag, .. place]);
        }
    }

    Phrase GetPhrase(string news) => phrases.GetOrAdd(news, key => Phrases.Named(tables, key));

    void Announce(Player player, long allianceId, long personId, Phrase news, int rank = 0)
    {
        if (people.FindPerson(personId) is not { } person) return;

        object[] who = [person.Name, rank];
        Announce(player, allianceId, person, news, who, who);
    }

    /// <param name="person">The sender. Clients ignore new messages without one, but don't show it for notices.</param>
    void Announce(Player player, long allianceId, Person person, Phrase news, object[] english, object[] chinese)
    {
        Dictionary<string, string> texts = new()
        {
            ["en"] = string.Format(news.English, english),
            ["cn"] = string.Format(news.Chinese, chinese),
        };
        string shown = texts[player.SpeaksChinese ? "cn" : "en"];
        var meta = new { playerID = person.Id, playerName = person.Name, uniqueMessageID = $"{Guid.NewGuid():N}", typ = NoticeKind };
        chat.Announce(ChatAddress.OfAlliance(allianceId), ChatLine.Write(shown, texts, meta));
    }
}
