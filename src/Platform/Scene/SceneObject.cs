using System.Runtime.InteropServices;

namespace Platform;

/// <summary>A node of the scene tree, which carries components.</summary>
public sealed partial class SceneObject : EngineObject
{
    /// <summary>A stack of the components that changes to the tree have yet to tell; their callbacks may begin further changes.</summary>
    static readonly List<Component> affected = [];

    readonly List<Component> components = new(2);
    List<SceneObject>? children;
    bool active = true;
    bool unborn;

    /// <summary>A new child. Below a rectangle it is a rectangle too.</summary>
    public SceneObject(string name, SceneObject? parent = null) : this(name, parent, parent is { IsRect: true }) { }

    internal SceneObject(string name, SceneObject? parent, bool rect, bool unborn = false)
    {
        Name = name;
        Parent = parent.Alive;
        this.unborn = unborn;
        Transform = rect ? new RectTransform() : new Transform();
        Transform.SceneObject = this;
        components.Add(Transform);
        IsActiveInScene = ShouldBeActive;
        JoinSiblings();
        (Transform as RectTransform)?.Refresh();
        Transform.CatchUp();
    }

    public string Name { get; set; }
    public string Tag { get; set; } = "Untagged";

    /// <summary>The layer of this object only, not of what it holds.</summary>
    public int Layer { get; set; }

    /// <summary>Its own flag. OnEnable or OnDisable of the subtree run inside the assignment.</summary>
    public bool Active
    {
        get => active;
        set
        {
            if (active == value) return;

            active = value;
            SpreadActivity();
            Parent?.NotifyChildrenChanged();
        }
    }

    public bool IsActiveInScene { get; private set; }
    public Transform Transform { get; private set; }

    /// <summary>Throws on an object of the world.</summary>
    public RectTransform RectTransform => Transform as RectTransform ?? throw new InvalidOperationException($"{Path} is no rectangle.");

    /// <summary>Nodes without a name count here and in <see cref="Children"/>; only paths skip them.</summary>
    public SceneObject? Parent { get; private set; }

    public ChildList Children => new(this);

    /// <summary>0 is drawn first, int.MaxValue on top.</summary>
    public int SiblingIndex
    {
        get => Siblings?.IndexOf(this) ?? 0;
        set
        {
            if (Siblings is not { } siblings) return;

            int from = siblings.IndexOf(this);
            int to = value < 0 ? siblings.Count - 1 : Math.Min(value, siblings.Count - 1);
            if (from < 0 || from == to) return;

            siblings.RemoveAt(from);
            siblings.Insert(to, this);
            Parent?.NotifyChildrenChanged();
        }
    }

    public bool IsRect => Transform is RectTransform;
    internal ReadOnlySpan<Component> Components => CollectionsMarshal.AsSpan(components);

    /// <summary>The children, without a copy. Don't hold it while the tree may change.</summary>
    internal ReadOnlySpan<SceneObject> ChildSpan => CollectionsMarshal.AsSpan(children);

    /// <summary>The scene with which a root came, if any.</summary>
    internal string? Scene { get; set; }
    internal bool IsKept { get; private set; }

    /// <summary>The list in which it stands; null for the root of a template.</summary>
    List<SceneObject>? Siblings
    {
        get
        {
            if (Parent is not null) return Parent.children ??= [];

            return unborn ? null : World.Roots;
        }
    }

    bool ShouldBeActive => active && !unborn && !IsDestroyed && (Parent is null || Parent.IsActiveInScene);

    /// <summary>Survives scene loads.</summary>
    public void KeepOnLoad()
    {
        IsKept = true;
        Scene = null;
    }

    /// <summary>Keeps the place in the world, or with <paramref name="keepPlace"/> off the local numbers.</summary>
    public void SetParent(SceneObject? parent, bool keepPlace = true)
    {
        parent = parent.Alive;
        if (IsDestroyed || ReferenceEquals(parent, Parent)) return;

        for (var above = parent; above is not null; above = above.Parent)
        {
            if (ReferenceEquals(above, this))
                throw new InvalidOperationException($"{Path} can't become a child of {parent}.");
        }

        var place = keepPlace ? Transform.WorldPlace : default;
        LeaveSiblings();
        Parent = parent;
        JoinSiblings();
        if (keepPlace) Transform.TurnAndScaleTo(place);
        Transform.Reparented(keepPlace, place.Position);
        NotifyParentChanged();
        SpreadActivity();
    }

    /// <summary>
    /// A copy of the subtree at the same local place; its name gets "(Clone)". Public fields and settable properties are copied, and
    /// references into the subtree point into the copy. Handlers added by code and private state start fresh.
    /// </summary>
    public SceneObject Clone(SceneObject? parent = null) => Clone(parent, suffix: true);

    public override string ToString() => Path;

    internal SceneObject Clone(SceneObject? parent, bool suffix)
    {
        var copy = CloneUnborn();
        if (suffix) copy.Name += "(Clone)";
        copy.Enter(parent);
        return copy;
    }

    /// <summary>A copy that, like a template, stands outside the world until <see cref="Enter"/>.</summary>
    internal SceneObject CloneUnborn()
    {
        var map = new CloneMap();
        var copy = CopyTree(null, map);
        map.FillComponents();
        return copy;
    }

    /// <summary>The root of a template: active, but outside the world, so that none of its components ever hears a callback.</summary>
    internal static SceneObject Unborn(string name, SceneObject? parent = null, bool rect = false) =>
        new(name, parent, rect, unborn: parent is null);

    /// <summary>Brings an unborn tree into the world.</summary>
    internal void Enter(SceneObject? parent = null)
    {
        unborn = false;
        Parent = parent.Alive;
        JoinSiblings();
        if (Parent is not null)
        {
            Transform.Reparented(keepPlace: false, default);
            NotifyParentChanged();
        }

        SpreadActivity();
    }

    /// <summary>
    /// Brings the children of an unborn tree into the world as roots. All stand before the first wakes: they look for each other.
    /// </summary>
    internal void ReleaseChildren()
    {
        int first = affected.Count;
        foreach (var root in ChildSpan)
        {
            root.Parent = null;
            root.JoinSiblings();
            if (root.active) root.MarkActive(true);
        }

        children = null;
        TellAffected(first, static component => component.CatchUp());
    }

    internal void NotifyResize() => Tell(Callback.Resize);

    internal bool Hears(Callback callbacks)
    {
        foreach (var component in Components)
            if (component.IsRunning && (Frame.Overridden(component.GetType()) & callbacks) != 0) return true;

        return false;
    }

    /// <summary>Runs a callback of each running component.</summary>
    internal void Tell(Callback callback, Collider? other = null)
    {
        for (int i = 0; i < components.Count; i++)
            if (components[i].IsRunning) components[i].Call(callback, other);
    }

    internal override void Vanish()
    {
        int first = affected.Count;
        Collect(affected, inactive: true);
        TellAffected(first, static component => component.Leave());

        IsActiveInScene = false;
        while (children is { Count: > 0 } all)
        {
            // All leave at once, or each would look for itself among the others.
            children = null;
            for (int i = all.Count - 1; i >= 0; i--) all[i].DestroyNow();
        }

        while (components is [.., var last])
        {
            components.RemoveAt(components.Count - 1);
            last.DestroyNow();
        }

        LeaveSiblings();
    }

    SceneObject CopyTree(SceneObject? parent, CloneMap map)
    {
        var copy = Unborn(Name, parent, IsRect);
        copy.Tag = Tag;
        copy.Layer = Layer;
        copy.active = active;
        map.Pair(this, copy);
        foreach (var component in Components)
            map.Pair(component, ReferenceEquals(component, Transform) ? copy.Transform : copy.Attach(Make(component.GetType())));
        foreach (var child in ChildSpan) child.CopyTree(copy, map);
        return copy;
    }

    void JoinSiblings()
    {
        Siblings?.Add(this);
        Parent?.NotifyChildrenChanged();
    }

    void LeaveSiblings()
    {
        if (Siblings is not { } siblings) return;

        int index = siblings.LastIndexOf(this);
        if (index < 0) return;

        siblings.RemoveAt(index);
        Parent?.NotifyChildrenChanged();
    }

    void NotifyChildrenChanged()
    {
        for (int i = 0; i < components.Count; i++) components[i].OnChildrenChanged();
    }

    void NotifyParentChanged()
    {
        for (int i = 0; i < components.Count; i++) components[i].OnParentChanged();
        foreach (var child in Children) child.NotifyParentChanged();
    }

    /// <summary>Sets the flags of the whole subtree first, so that every callback finds the final state.</summary>
    void SpreadActivity()
    {
        if (ShouldBeActive == IsActiveInScene) return;

        int first = affected.Count;
        MarkActive(!IsActiveInScene);
        TellAffected(first, static component => component.CatchUp());
    }

    /// <summary>Tells those that have come on the stack since, and takes them off.</summary>
    static void TellAffected(int first, Action<Component> tell)
    {
        for (int i = first, end = affected.Count; i < end; i++) tell(affected[i]);
        affected.RemoveRange(first, affected.Count - first);
    }

    void MarkActive(bool on)
    {
        IsActiveInScene = on;
        foreach (var component in Components)
        {
            if (!on) component.StopRoutines();
            affected.Add(component);
        }

        foreach (var child in ChildSpan)
            if (child.active) child.MarkActive(on);
    }
}

/// <summary>A live view of an object's children, for foreach, Count and index. It allocates nothing.</summary>
public readonly struct ChildList(SceneObject parent) : IReadOnlyList<SceneObject>
{
    public int Count => parent.ChildSpan.Length;
    public SceneObject this[int index] => parent.ChildSpan[index];

    public Enumerator GetEnumerator() => new(this);
    IEnumerator<SceneObject> IEnumerable<SceneObject>.GetEnumerator() => GetEnumerator();
    IEnumerator IEnumerable.GetEnumerator() => GetEnumerator();

    public struct Enumerator(ChildList list) : IEnumerator<SceneObject>
    {
        int index = -1;

        public readonly SceneObject Current => list[index];
        readonly object IEnumerator.Current => Current;

        public bool MoveNext() => ++index < list.Count;
        public void Reset() => index = -1;
        public readonly void Dispose() { }
    }
}
