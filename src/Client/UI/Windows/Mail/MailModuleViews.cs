namespace UI;

/// <summary>
/// Views for the parts of a letter's content, one per module. They are reused for the next letter if it has the same structure.
/// </summary>
sealed class MailModuleViews(SceneObject parent)
{
    /// <summary>Contains an entry even for a view without a template, so that the following ones match their modules.</summary>
    readonly List<(string View, SceneObject? Node)> views = [];

    /// <summary>Labels with the letter's text, without its other contents.</summary>
    public IEnumerable<Text> Words =>
        views.Where(view => view.View == "mail_text" && view.Node != null).Select(view => view.Node!.Get<Text>("lab_describe"));

    public void Show(MailData mail)
    {
        var shown = mail.content.items.FindAll(module =>
            mail.ViewOf(module) != null && MailFormatter.DetailFormatFunctions.ContainsKey(module.mailModuleCfgID));
        string[] viewNames = [.. shown.Select(module => mail.ViewOf(module)!)];
        if (!viewNames.SequenceEqual(views.Select(view => view.View))) Load(viewNames);

        foreach (var (module, (_, node)) in shown.Zip(views))
            if (node != null) MailFormatter.DetailFormatFunctions[module.mailModuleCfgID](mail, module, node);
    }

    void Load(string[] viewNames)
    {
        foreach (var (_, node) in views) ResourceMgr.Unload(node);
        views.Clear();

        foreach (string view in viewNames)
        {
            var node = ResourceMgr.LoadSceneObject(ResourceDict.MailAssets(view));
            if (node != null) node.SetParent(parent, keepPlace: false);
            views.Add((view, node));
        }
    }
}
