namespace UI;

/// <summary>One of the pages of <see cref="UIAllianceTechDonate"/>, which shows the one that fits how far the technology is.</summary>
public abstract class TechPage(SceneObject root) : WindowPart<UIAllianceTechDonate>(root)
{
    protected AllianceTechData Tech => Window.Tech;

    /// <summary>Called while the page is in sight, and when it comes into sight.</summary>
    public abstract void Refresh();

    /// <summary>Called each second while the page is in sight.</summary>
    public virtual void ShowTime() { }
}
