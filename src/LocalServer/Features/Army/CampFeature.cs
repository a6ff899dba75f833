using Game.Config;

namespace LocalServer;

/// <summary>The cards in the camp, and the rules for all merges.</summary>
sealed class CampFeature(TableSet tables, AssetFeature assets, PowerFeature power)
{
    public CampInfoAck List(Player player, CampInfoReq request)
    {
        var board = player.Board(request.tp);
        board.SendCards();
        return new() { info = board.ToCamp() };
    }

    public CampComposeAck Merge(Player player, CampComposeReq request)
    {
        var board = player.Board();
        var err = CheckMerge(player, request.ID);
        if (err == ErrCodeSuccess && board.Count(request.ID) < 2) err = ErrCodeCampCountNotEnough;
        if (err != ErrCodeSuccess) return board.Refuse(new CampComposeAck { err = err });

        int merged = board.MergePair(request.ID);
        board.SendCards();
        AnnounceMerged(player, [merged]);
        return new CampComposeAck { ID = merged };
    }

    /// <summary>
    /// Merges until no pair is left that can be merged, and returns the army ids that resulted. It sends no notices, and doesn't count for
    /// tasks.
    /// </summary>
    public List<int> MergePairs(Player player)
    {
        var board = player.Board();
        List<int> merged = [];
        while (true)
        {
            int pair = board.Cards.FirstOrDefault(IsPair).Key;
            if (pair == 0) return merged;

            merged.Add(board.MergePair(pair));
        }

        bool IsPair(KeyValuePair<int, int> card) => card.Value >= 2 && CheckMerge(player, card.Key) == ErrCodeSuccess;
    }

    public CampRecycleAck Recycle(Player player, CampRecycleReq request)
    {
        var board = player.Board();
        if (board.Count(request.ID) == 0)
            return board.Refuse(new CampRecycleAck { err = ErrCodeCampNotFound, ID = request.ID });

        // Don't send the list: the client lowers its own count when it gets the answer.
        board.Add(request.ID, -1);
        PayForRecycled(player, request.ID);
        return new CampRecycleAck { ID = request.ID };
    }

    /// <summary>
    /// Puts soldiers from rewards on the board, like drawn ones. None are lost: the rest go to the camp, even beyond its capacity.
    /// </summary>
    public void OnGranted(Player player, SoldiersGranted granted)
    {
        var board = player.Board();
        foreach (var (_, armyId, count) in granted.Cards)
        {
            player.Camp.RecordBestLevel(tables.Get<CArmy>(armyId));
            int left = (int)count;
            while (left > 0)
            {
                int pos = board.FindCellForNewUnit(armyId);
                if (pos == Board.NoCell) break;

                board.Place(pos, armyId);
                left--;
            }

            board.Add(armyId, left);
        }

        board.Notify();
        power.Refresh(player);
    }

    /// <summary>Checks whether the player can merge two cards with this army id.</summary>
    public ErrCode CheckMerge(Player player, long armyId)
    {
        if (!Board.IsSoldier(armyId) || tables.Find<CArmy>((int)armyId) is not { } army) return ErrCodeCampNotFound;
        if (army.Quality >= MetaConfig.Army_MaxStar || tables.Find<CArmy>(army.Id + 1) is null) return ErrCodeCampWrongStar;
        if (player.Progress.Era < tables.EraToMerge(army.Quality)) return ErrCodeSoldierEraLimit;
        return ErrCodeSuccess;
    }

    /// <summary>Announces each kind of soldier that has reached a new highest level, and counts the merges.</summary>
    public void AnnounceMerged(Player player, List<int> merged)
    {
        var notice = new MergeInfoNtf();
        foreach (var army in merged.Select(tables.Get<CArmy>))
            if (player.Camp.RecordBestLevel(army)) notice.IDList[army.ArmyType] = army.Quality;

        if (notice.IDList.Count > 0) player.Send(notice);
        player.Raise(new SoldiersMerged(merged.ConvertAll(armyId => tables.Get<CArmy>(armyId).Quality)));
    }

    public void PayForRecycled(Player player, int armyId) => assets.Grant(player, Amount.Gold(tables.Get<CArmy>(armyId).RecycleMoney));
}

/// <param name="Levels">Levels of the resulting soldiers.</param>
sealed record SoldiersMerged(List<int> Levels) : PlayerEvent;
