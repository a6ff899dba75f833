namespace UI;

/// <summary>Finds players by a part of their name.</summary>
public static class UISearchUtils
{
    /// <summary>The longest text that a search field takes.</summary>
    public const int SEARCH_KEY_MAX = 15;

    /// <returns>All of them for an empty key.</returns>
    public static List<RankItem> SearchRankItem(string key, List<RankItem> ranking) =>
        key == "" ? ranking : ranking.FindAll(entry => RankNewMgr.GetPlayerName(entry)?.Contains(key) == true);
}
