namespace Skeln.UI;

public delegate void PointerTabFunc(SkelnTab target, PointerData data);

/// <summary>One tab of a <see cref="SkelnTabGroup"/>. Its pages and labels follow its state one frame later.</summary>
public class SkelnTab : Toggle
{
    /// <summary>If empty, the name of the object is used.</summary>
    public string TabTag = "";

    public List<SceneObject> TabPage = [];

    /// <summary>
    /// Labels that are visible while the tab is on, and while it is off. If the group shows all pages, all tabs count as on.
    /// </summary>
    public List<SceneObject> Activate = [], DeActivate = [];

    public Image? BackGround;

    /// <summary>When this is called, the tab is already the current one, but the pages haven't been switched yet.</summary>
    public PointerTabFunc? onTabClick;

    /// <summary>The state of the pages when the tab was hidden. Changes since then haven't reached them.</summary>
    (bool IsOn, bool ShowsAllPages)? lastSeen;

    public SkelnTabGroup? Group { get; private set; }

    (bool IsOn, bool ShowsAllPages) Now => (On, ShowsAllPages);

    bool ShowsAllPages => Group.Alive is { ShowsAllPages: true };

    public void AddTabClickEvent(PointerTabFunc handler) => onTabClick += handler;

    public void AddTabClickEvent(Action handler) => onTabClick += (_, _) => handler();

    /// <summary>Replaces all other handlers, for a tab that is filled again.</summary>
    public void SetTabClickEvent(Action handler) => onTabClick = (_, _) => handler();

    public void RemoveTabClickEvent(PointerTabFunc handler) => onTabClick -= handler;

    public void RemoveAllTabClickEvent() => onTabClick = null;

    public void UpdateTabText(string activeText, string deActiveText)
    {
        foreach (var label in Activate) label.Alive?.FindBelow<Text>(inactive: true)?.Value = activeText;
        foreach (var label in DeActivate) label.Alive?.FindBelow<Text>(inactive: true)?.Value = deActiveText;
    }

    public override void OnPointerClick(PointerData data)
    {
        if (Interactable) Refusal.Use(SceneObject, () => TurnOn(data));
    }

    protected override void OnEnable()
    {
        ToggleGroup = ToggleGroup.Alive ?? SceneObject.FindAbove<SkelnTabGroup>();
        base.OnEnable();
        if (TabTag == "") TabTag = SceneObject.Name;

        Changed += OnValueChanged;
        Group = ToggleGroup as SkelnTabGroup;
        Group.Alive?.RegisterTab(this);

        bool hasChangedUnseen = lastSeen != null && lastSeen != Now;
        Follow(On, pages: hasChangedUnseen);
    }

    protected override void OnDisable()
    {
        // When a tab is removed from its bar, its page disappears too.
        bool isTakenOut = !SceneObject.Active;
        if (isTakenOut) Switch(TabPage, false);
        lastSeen = (On && !isTakenOut, ShowsAllPages);
        base.OnDisable();
        Changed -= OnValueChanged;
        Group.Alive?.UnregisterTab(this);
    }

    protected override void OnReshape()
    {
        if (Group.Alive is { Together: true }) Follow(On, pages: true);
    }

    void TurnOn(PointerData data)
    {
        base.OnPointerClick(data);
        Group.Alive?.CurTab = this;
        onTabClick?.Invoke(this, data);
    }

    static void Switch(List<SceneObject> nodes, bool active)
    {
        foreach (var node in nodes) node.Alive?.Active = active;
    }

    void OnValueChanged(bool on) => Follow(on, pages: true);

    void Follow(bool on, bool pages)
    {
        // If there is a target, it is the background of the tab while it is off.
        Target.Alive?.Enabled = !on;
        StartRoutine(Change());

        IEnumerator Change()
        {
            yield return null;

            bool showsAll = ShowsAllPages;
            bool isShown = on || showsAll;
            if (pages || showsAll) Switch(TabPage, isShown);
            Switch(Activate, isShown);
            Switch(DeActivate, !isShown);
        }
    }
}
