namespace LocalServer;

/// <summary>Tells an alliance in its room who has come and who has gone.</summary>
sealed class AllianceNewsFeature(TableSet tables, PeopleFeature people, ChatFeature chat)
{
    /// <summary>Clients know notices of an alliance by it.</summary>
    const int NoticeKind = 2;

    readonly Lazy<Phrase> joined = new(() => Phrases.Named(tables, "Union_news_joined")),
        left = new(() => Phrases.Named(tables, "Union_news_left"));

    public void OnMemberMoved(Player player, MemberMoved moved)
    {
        if (people.FindPerson(moved.PersonId) is not { } person) return;

        var news = (moved.HasCome ? joined : left).Value;
        Dictionary<string, string> texts = new()
        {
            ["en"] = string.Format(news.English, person.Name),
            ["cn"] = string.Format(news.Chinese, person.Name),
        };
        var meta = new { playerID = person.Id, playerName = person.Name, uniqueMessageID = $"{Guid.NewGuid():N}", typ = NoticeKind };
        chat.Announce(ChatAddress.OfAlliance(moved.AllianceId), ChatLine.Write(texts[player.SpeaksChinese ? "cn" : "en"], texts, meta));
    }
}

/// <summary>Somebody has joined the player's alliance, or has left it.</summary>
sealed record MemberMoved(long AllianceId, long PersonId, bool HasCome) : PlayerEvent;
