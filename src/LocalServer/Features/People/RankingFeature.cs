using System.Text.Encodings.Web;
using System.Text.Json;

namespace LocalServer;

/// <summary>
/// Answers requests for rankings. The feature that keeps a ranking handles <see cref="Ranking"/> and adds everyone in it; ranks, pages,
/// names and pictures are added here. A ranking that no feature keeps is empty.
/// </summary>
sealed class RankingFeature(PeopleFeature people, AllianceBookFeature book)
{
    const int FirstPageSize = 200, NextPageSize = 100;

    static readonly JsonSerializerOptions metaJson = new(SaveFormat.Json)
    {
        WriteIndented = false,
        Encoder = JavaScriptEncoder.UnsafeRelaxedJsonEscaping,
    };

    public RankListAck List(Player player, RankListReq request)
    {
        if (request.key is not { } key) return ErrCodeWrongParam;

        var ranking = new Ranking(key.typ, key.ID);
        player.Raise(ranking);

        var entries = ranking.InOrder().Where(entry => StillExists(entry.Id)).ToArray();
        long ownId = ranking.IsOfAlliances ? player.Describe().unifyInfo.unionID : player.Id;
        int own = Array.FindIndex(entries, entry => entry.Id == ownId);
        return new()
        {
            typ = key.typ,
            ID = key.ID,
            index = request.index,
            rankList = [.. Page(request.index, entries.Length).Select(Item)],
            selfRank = own < 0 ? null! : Item(own),
        };

        // A ranking may still contain people or alliances that no longer exist.
        bool StillExists(long id) => ranking.IsOfAlliances ? book.CardOf(id) != null : people.Exists(id);

        RankItem Item(int position) => Describe(entries[position].Id, entries[position].Score, position + 1, ranking.IsOfAlliances);
    }

    public RankItem Describe(long id, long score, int place, bool isAlliance = false) => new()
    {
        ID = id,
        score = score,
        place = place,
        meta = isAlliance ? AllianceMeta(id) : PersonMeta(id),
    };

    public void OnRanking(Player player, Ranking ranking)
    {
        switch (ranking.Type)
        {
            case RankTypePower:
                foreach (var one in people.AllStandings) ranking.Enter(one.Id, one.Power, one.Stage);
                break;

            case RankTypeStage:
                foreach (var one in people.AllStandings)
                    ranking.Enter(one.Id, Math.Min(one.Stage, Neighbour.LastStage), one.Power);
                break;

            case RankTypeUnionPower:
                foreach (var members in Alliances())
                    ranking.Enter(members.Key, members.Sum(one => one.Power));
                break;

            case RankTypeUnionStage:
                foreach (var members in Alliances())
                    ranking.Enter(members.Key, members.Sum(one => Math.Min(one.Stage, Neighbour.LastStage)));
                break;
        }
    }

    IEnumerable<IGrouping<long, Standing>> Alliances() =>
        people.AllStandings.Where(one => one.AllianceId != 0).GroupBy(one => one.AllianceId);

    /// <summary>Returns the positions on a page, from 0.</summary>
    /// <param name="index">0 for the first page. Any other page ends before this position.</param>
    static IEnumerable<int> Page(int index, int count)
    {
        bool isFirst = index <= 0;
        int start = isFirst ? 0 : Math.Max(0, index - NextPageSize);
        int end = Math.Min(isFirst ? FirstPageSize : index, count);
        return Enumerable.Range(start, Math.Max(0, end - start));
    }

    string PersonMeta(long id)
    {
        var info = people.FindPerson(id)!.Info;
        var meta = JsonSerializer.SerializeToNode(new RankMetaPlayer
        {
            PlayerName = info.head.name,
            UnionName = info.unionName,
            UnionNickName = info.unionNickName,
            UnionID = info.unionID,
            AvatarCfgID = info.head.avatarCfgID,
            customHead = info.head.customHead,
            useCustomHead = info.head.useCustomHead,
            isForeverCard = info.head.isForeverCard,
            nationalFlag = info.nationalFlag,
            BPInvalidTime = info.BPInvalidTime,
            HeroID = info.head.heroID,
        }, metaJson)!;

        // Rankings of damage show the flag next to the alliance's name.
        meta[nameof(RankMetaUnion.UnionFlag)] = info.unionFlag;
        return meta.ToJsonString(metaJson);
    }

    string AllianceMeta(long id)
    {
        var alliance = book.CardOf(id)!;
        return JsonSerializer.Serialize(new RankMetaUnion
        {
            UnionName = alliance.Name,
            UnionNickName = alliance.Tag,
            UnionFlag = alliance.Flag,
            nationalFlag = alliance.Language,
        }, metaJson);
    }
}

/// <summary>A ranking is being requested. The feature that keeps it adds everyone in it.</summary>
/// <param name="Owner">The alliance, area or nest guard to which the ranking belongs, if there are several of this type.</param>
sealed record Ranking(RankType Type, long Owner) : PlayerEvent
{
    readonly List<(long Id, long Score, long TieBreaker)> entries = [];

    /// <summary>Whether the entries are alliances rather than people.</summary>
    public bool IsOfAlliances => Type is >= RankTypeUnionPower and < RankTypeHordePower;

    /// <param name="id">Id of a player, a neighbour or an alliance.</param>
    /// <param name="thenBy">Breaks ties between equal scores.</param>
    public void Enter(long id, long score, long thenBy = 0) => entries.Add((id, score, thenBy));

    public (long Id, long Score, long TieBreaker)[] InOrder() =>
        [.. entries.OrderByDescending(entry => entry.Score).ThenByDescending(entry => entry.TieBreaker).ThenBy(entry => entry.Id)];
}
