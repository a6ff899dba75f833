namespace Dizi;

/// <summary>Loads assets that are named in the tables of the battles. Each mistake is only logged once.</summary>
public static class BattleAssets
{
    static readonly HashSet<string> reported = [];

    /// <summary>
    /// Returns a copy of the template. If there is none, returns null and logs the path, preceded by <paramref name="complaint"/>.
    /// </summary>
    public static SceneObject? Load(string path, string complaint)
    {
        if (Content.Exists(path) && ResourceMgr.LoadSceneObject(path).Alive is { } copy) return copy;

        Report(complaint + path);
        return null;
    }

    /// <summary>Returns the path of a model, which a table specifies either directly or as a resource id.</summary>
    public static string PathOf(string template)
    {
        if (!int.TryParse(template, out int id)) return template;

        return CH<CClientResource>.I(id)?.Path ?? template;
    }

    public static void Report(string mistake)
    {
        if (reported.Add(mistake)) D.Error(mistake);
    }
}
