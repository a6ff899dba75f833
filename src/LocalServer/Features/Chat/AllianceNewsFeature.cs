namespace LocalServer;

/// <summary>Tells an alliance in its room who has come, who has gone, and who has got another rank.</summary>
sealed class AllianceNewsFeature(TableSet tables, PeopleFeature people, ChatFeature chat)
{
    /// <summary>Clients know notices of an alliance by it.</summary>
    const int NoticeKind = 2;

    readonly Lazy<Phrase> joined = new(() => Phrases.Named(tables, "Union_news_joined")),
        left = new(() => Phrases.Named(tables, "Union_news_left")), removed = new(() => Phrases.Named(tables, "Union_news_removed")),
        ranked = new(() => Phrases.Named(tables, "Union_news_ranked"));

    public void OnMemberMoved(Player player, MemberMoved moved) =>
        Announce(player, moved.AllianceId, moved.PersonId, (moved.HasCome ? joined : moved.WasRemoved ? removed : left).Value);

    public void OnMemberRanked(Player player, MemberRanked change) =>
        Announce(player, change.AllianceId, change.PersonId, ranked.Value, change.Rank);

    void Announce(Player player, long allianceId, long personId, Phrase news, int rank = 0)
    {
        if (people.FindPerson(personId) is not { } person) return;

        Dictionary<string, string> texts = new()
        {
            ["en"] = string.Format(news.English, person.Name, rank),
            ["cn"] = string.Format(news.Chinese, person.Name, rank),
        };
        var meta = new { playerID = person.Id, playerName = person.Name, uniqueMessageID = $"{Guid.NewGuid():N}", typ = NoticeKind };
        chat.Announce(ChatAddress.OfAlliance(allianceId), ChatLine.Write(texts[player.SpeaksChinese ? "cn" : "en"], texts, meta));
    }
}

/// <summary>Somebody has joined the player's alliance, or has left it.</summary>
/// <param name="WasRemoved">He didn't leave by himself.</param>
sealed record MemberMoved(long AllianceId, long PersonId, bool HasCome, bool WasRemoved = false) : PlayerEvent;

/// <summary>The player has given somebody in his alliance another rank.</summary>
sealed record MemberRanked(long AllianceId, long PersonId, int Rank) : PlayerEvent;
