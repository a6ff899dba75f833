namespace UI;

/// <summary>A page of <see cref="UIAllianceTechDonate"/>, which shows the one that matches the technology's state.</summary>
public abstract class TechPage(SceneObject root) : WindowPart<UIAllianceTechDonate>(root)
{
    protected AllianceTechData Tech => Window.Tech;

    /// <summary>Called when the page is shown, and on changes while it is visible.</summary>
    public abstract void Refresh();

    /// <summary>Called every second while the page is visible.</summary>
    public virtual void ShowTime() { }
}
