using Game.Config;

namespace LocalServer;

// Calling everybody back, and merging all: who stood where is kept in the camp, so that they can return.
sealed partial class FormationFeature
{
    /// <summary>All but the first unit go back to the camp.</summary>
    public FormationRecallAck Recall(Player player, FormationRecallReq request)
    {
        var board = player.Board(request.tp);
        int[] leaving = [.. Enumerable.Range(0, Camp.CellCount).Where(board.IsTaken).Skip(1)];
        int soldiers = leaving.Count(pos => Board.IsSoldier(board.Cells[pos]));
        if (!board.IsDefense && soldiers > Math.Max(0, board.Room))
            return board.Refuse(new FormationRecallAck { err = ErrCodeCampFull, tp = request.tp });

        if (!board.IsDefense) player.Camp.CalledFrom = [.. board.Cells];
        foreach (int pos in leaving) board.SendBack(pos);
        board.TellCards();
        power.Refresh(player);
        return new FormationRecallAck { info = board.ToFormation(), tp = request.tp };
    }

    /// <summary>
    /// Merges all pairs, on the board and in the camp. Then the strongest stand on the board: each where he, or others of his kind, stood
    /// before.
    /// </summary>
    public CampAutoComposeAck MergeAll(Player player, CampAutoComposeReq request)
    {
        var board = player.Board();
        TakeIn(player, board);
        var made = camp.MergePairs(player);
        TakePlaces(player, board);

        board.Tell();
        if (made is not []) camp.AnnounceMerged(player, made);
        power.Refresh(player);
        return new CampAutoComposeAck();
    }

    public void OnWon(Player player, StageWon _) => ForgetCalled(player);
    public void OnLost(Player player, FightLost _) => ForgetCalled(player);

    /// <summary>Forgets who stood where before all were called back, and tells the client, which promises that they return.</summary>
    static void ForgetCalled(Player player)
    {
        if (player.Camp.CalledFrom is []) return;

        player.Camp.CalledFrom = [];
        player.Board().TellCells();
    }

    /// <summary>All soldiers go to the camp, whether or not others were called back before. Heroes stay.</summary>
    static void TakeIn(Player player, Board board)
    {
        long[] before = player.Camp.CalledFrom is [] ? new long[Camp.CellCount] : player.Camp.CalledFrom;
        player.Camp.CalledFrom = [.. board.Cells.Zip(before, (now, earlier) => now > 0 ? now : earlier)];
        if (player.Camp.Front is { } front)
        {
            foreach (int pos in Enumerable.Range(0, Camp.BoardSide).Except(front))
                player.Camp.CalledFrom[pos] = 0;
        }

        for (int pos = 0; pos < Camp.CellCount; pos++)
            if (Board.IsSoldier(board.Cells[pos])) board.SendBack(pos);
    }

    /// <summary>Fills the cells: the heroes who were called back return to theirs, and the strongest soldiers take the others.</summary>
    void TakePlaces(Player player, Board board)
    {
        var before = player.Camp.CalledFrom;
        foreach (var (pos, hero) in before.Index().Where(cell => Board.IsHero(cell.Item)))
        {
            if (CheckDeploy(player, board, hero, pos, merge: false) == ErrCodeSuccess) board.Place(pos, hero);
        }

        var strongest = StrongestFor(board, before);

        // Of equals those with the worst places keep them, so that the best places are free for those who have come of a merge.
        foreach (int pos in board.EmptyCells.OrderByDescending(board.OrderOfHonour).ToList())
        {
            if (strongest.Remove(before[pos])) Send(before[pos], pos);
        }

        foreach (long card in strongest.ToList())
        {
            int home = board.HomeOf(card);
            if (home != Board.NoCell && strongest.Remove(card)) Send(card, home);
        }

        foreach (long card in strongest) Send(card, board.PlaceFor(card));
        player.Camp.CalledFrom = [];

        void Send(long card, int pos)
        {
            board.Add(card, -1);
            board.Place(pos, card);
        }
    }

    /// <summary>As many soldiers of the camp as the board has room for. Among equals, those who stood on it before go first.</summary>
    List<long> StrongestFor(Board board, long[] before) => board.Cards
        .SelectMany(card => Enumerable.Repeat((long)card.Key, card.Value))
        .OrderByDescending(card => tables.Get<CArmy>((int)card).Quality)
        .ThenByDescending(before.Contains)
        .ThenBy(card => card)
        .Take(board.EmptyCells.Count())
        .ToList();
}
