namespace UI;

/// <summary>Finds players by a part of their name.</summary>
public static class UISearchUtils
{
    public const int SEARCH_KEY_MAX = 15;

    /// <returns>All entries if the key is empty.</returns>
    public static List<RankItem> SearchRankItem(string key, List<RankItem> ranking) =>
        key == "" ? ranking : ranking.FindAll(entry => RankNewMgr.GetPlayerName(entry)?.Contains(key) == true);
}
