namespace LocalServer;

// Recalling all units, and merging everything. The camp remembers the cells of all units, so that they can return to them.
sealed partial class FormationFeature
{
    /// <summary>Sends all units except the first back to the camp.</summary>
    public FormationRecallAck Recall(Player player, FormationRecallReq request)
    {
        var board = player.Board(request.tp);
        int[] leaving = [.. Enumerable.Range(0, Camp.CellCount).Where(board.IsTaken).Skip(1)];
        int soldiers = leaving.Count(pos => Board.IsSoldier(board.Cells[pos]));
        if (!board.IsDefense && soldiers > Math.Max(0, board.Room))
            return board.Refuse(new FormationRecallAck { err = ErrCodeCampFull, tp = request.tp });

        if (!board.IsDefense) player.Camp.CalledFrom = [.. board.Cells];
        foreach (int pos in leaving) board.ReturnToCamp(pos);
        board.SendCards();
        power.Refresh(player);
        return new FormationRecallAck { info = board.ToFormation(), tp = request.tp };
    }

    /// <summary>
    /// Merges all pairs, on the board and in the camp. Then the strongest soldiers go on the board, if possible where they, or others of
    /// their kind, stood before.
    /// </summary>
    public CampAutoComposeAck MergeAll(Player player, CampAutoComposeReq request)
    {
        var board = player.Board();
        RecallSoldiers(player, board);
        var merged = camp.MergePairs(player);
        FillCells(player, board);

        board.Notify();
        if (merged is not []) camp.AnnounceMerged(player, merged);
        power.Refresh(player);
        return new CampAutoComposeAck();
    }

    public void OnWon(Player player, StageWon _) => ClearRecalledCells(player);
    public void OnLost(Player player, FightLost _) => ClearRecalledCells(player);

    /// <summary>
    /// Forgets the cells from before the recall, and sends the formation. Until then, the client lets the player merge all soldiers just to
    /// bring them back.
    /// </summary>
    static void ClearRecalledCells(Player player)
    {
        if (player.Camp.CalledFrom is []) return;

        player.Camp.CalledFrom = [];
        player.Board().SendCells();
    }

    /// <summary>Moves all soldiers to the camp, and adds their cells to those from an earlier recall. Heroes stay.</summary>
    static void RecallSoldiers(Player player, Board board)
    {
        long[] before = player.Camp.CalledFrom is [] ? new long[Camp.CellCount] : player.Camp.CalledFrom;
        player.Camp.CalledFrom = [.. board.Cells.Zip(before, (now, earlier) => now > 0 ? now : earlier)];
        if (player.Camp.Front is { } front)
        {
            foreach (int pos in Enumerable.Range(0, Camp.BoardSide).Except(front))
                player.Camp.CalledFrom[pos] = 0;
        }

        for (int pos = 0; pos < Camp.CellCount; pos++)
            if (Board.IsSoldier(board.Cells[pos])) board.ReturnToCamp(pos);
    }

    /// <summary>Fills the board: recalled heroes return to their cells, and the strongest soldiers take the others.</summary>
    void FillCells(Player player, Board board)
    {
        var before = player.Camp.CalledFrom;
        foreach (var (pos, hero) in before.Index().Where(cell => Board.IsHero(cell.Item)))
        {
            if (CheckDeploy(player, board, hero, pos, merge: false) == ErrCodeSuccess) board.Place(pos, hero);
        }

        var strongest = StrongestFor(board, before);

        // Among equals, those in the worst cells stay there, so that the best cells are free for newly merged soldiers.
        foreach (int pos in board.EmptyCells.OrderByDescending(board.CellPriority).ToList())
        {
            if (strongest.Remove(before[pos])) Send(before[pos], pos);
        }

        foreach (long card in strongest.ToList())
        {
            int home = board.FindPreviousCell(card);
            if (home != Board.NoCell && strongest.Remove(card)) Send(card, home);
        }

        foreach (long card in strongest) Send(card, board.FindCellFor(card));
        player.Camp.CalledFrom = [];

        void Send(long card, int pos)
        {
            board.Add(card, -1);
            board.Place(pos, card);
        }
    }

    /// <summary>
    /// Returns the strongest soldiers in the camp, as many as fit on the board. Among equals, those that stood on it before come first.
    /// </summary>
    List<long> StrongestFor(Board board, long[] before) => board.Cards
        .SelectMany(card => Enumerable.Repeat((long)card.Key, card.Value))
        .OrderByDescending(card => tables.Get<CArmy>((int)card).Quality)
        .ThenByDescending(before.Contains)
        .ThenBy(card => card)
        .Take(board.EmptyCells.Count())
        .ToList();
}
