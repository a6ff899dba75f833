namespace UI;

/// <summary>
/// The parts of a letter's content, each with the view that its module names. Letters that are built alike share their views.
/// </summary>
sealed class MailModuleViews(SceneObject parent)
{
    /// <summary>A view without a template keeps its place, or the next one would show what belongs there.</summary>
    readonly List<(string View, SceneObject? Node)> views = [];

    /// <summary>What the letter says, without what it brings.</summary>
    public IEnumerable<Text> Words =>
        views.Where(view => view.View == "mail_text" && view.Node != null).Select(view => view.Node!.Get<Text>("lab_describe"));

    public void Show(MailData mail)
    {
        var shown = mail.content.items.FindAll(module =>
            mail.ViewOf(module) != null && MailFormatter.DetailFormatFunctions.ContainsKey(module.mailModuleCfgID));
        string[] wanted = [.. shown.Select(module => mail.ViewOf(module)!)];
        if (!wanted.SequenceEqual(views.Select(view => view.View))) Load(wanted);

        foreach (var (module, (_, node)) in shown.Zip(views))
            if (node != null) MailFormatter.DetailFormatFunctions[module.mailModuleCfgID](mail, module, node);
    }

    void Load(string[] wanted)
    {
        foreach (var (_, node) in views) ResourceMgr.Unload(node);
        views.Clear();

        foreach (string view in wanted)
        {
            var node = ResourceMgr.LoadSceneObject(ResourceDict.MailAssets(view));
            if (node != null) node.SetParent(parent, keepPlace: false);
            views.Add((view, node));
        }
    }
}
