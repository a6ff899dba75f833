namespace Dizi;

/// <summary>Loads what the rows of the battle name. A mistake in a row comes up at every hit, so each is logged only once.</summary>
public static class BattleAssets
{
    static readonly HashSet<string> reported = [];

    /// <summary>
    /// A copy of the template; null if there is none, which is reported with <paramref name="complaint"/> before the path.
    /// </summary>
    public static SceneObject? Load(string path, string complaint)
    {
        if (Content.Exists(path) && ResourceMgr.LoadSceneObject(path).Alive is { } copy) return copy;

        Report(complaint + path);
        return null;
    }

    /// <summary>A row names a model by its path, or by the id of a resource.</summary>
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
