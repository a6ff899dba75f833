using Game.Config;

namespace LocalServer;

// What the throne's windows show about the king, the court and the king's gifts.
sealed partial class CourtFeature
{
    public KingWarOfficersAck ListPosts(Player player, KingWarOfficersReq request) =>
        new() { officers = [.. tables.All<CKingWarPosition>().Select(Describe)] };

    public KingWarDynastiesAck ListKings(Player player, KingWarDynastiesReq request) =>
        new() { dynasties = [.. Book.Reigns.Select(Describe)] };

    public KingWarGiftStateAck CountGifts(Player player, KingWarGiftStateReq request) =>
        new() { leftCount = tables.All<CKingWarRreward>().ToDictionary(gift => gift.Id, RemainingOf) };

    public KingWarGiftRecordsAck ListGifts(Player player, KingWarGiftRecordsReq request) =>
        new() { records = [.. Book.Remembered.Select(Describe)] };

    CourtPost? PostOfKing() => Book.Reign is { } reign ? new(reign.KingId, reign.Begin) : null;

    KingWarDynasty Describe(Reign reign)
    {
        var king = people.FindPerson(reign.KingId)?.Info;
        return new()
        {
            id = reign.KingId,
            head = king?.head,
            unionNickname = king?.unionNickName ?? "",
            begin = reign.Begin,
            end = reign.End != 0 ? reign.End : clock.StageAt(world.NowMilliseconds).NextBattle,
        };
    }

    KingWarRecord Describe(GivenGift gift)
    {
        var receiver = people.FindPerson(gift.ReceiverId)?.Info;
        return new()
        {
            cfgID = gift.Kind,
            id = gift.ReceiverId,
            head = receiver?.head,
            unionNickname = receiver?.unionNickName ?? "",
            sendTs = gift.Time,
        };
    }

    KingWarOfficer Describe(CKingWarPosition position)
    {
        var post = position.Id == MetaConfig.KingWar_King_ID ? PostOfKing() : Book.Posts.GetValueOrDefault(position.Id);
        if (post == null || people.FindPerson(post.HolderId)?.Info is not { } holder)
            return new() { position = position.Id };

        return new()
        {
            position = position.Id,
            id = holder.ID,
            head = holder.head,
            unionNickname = holder.unionNickName,
            lastTs = post.Since,
        };
    }
}
