using System.Runtime.InteropServices;

namespace Platform;

/// <summary>A node of the scene tree that holds components.</summary>
public sealed partial class SceneObject : EngineObject
{
    /// <summary>
    /// A stack of components that still have to be notified of changes to the tree. Their callbacks may cause further changes.
    /// </summary>
    static readonly List<Component> affected = [];

    readonly List<Component> components = new(2);
    List<SceneObject>? children;
    bool active = true;
    bool isDetached;

    /// <summary>Creates a root or, with a parent, a child, which is a rectangle if its parent is one.</summary>
    public SceneObject(string name, SceneObject? parent = null) : this(name, parent, parent is { IsRect: true }) { }

    internal SceneObject(string name, SceneObject? parent, bool rect, bool isDetached = false)
    {
        Name = name;
        Parent = parent.Alive;
        this.isDetached = isDetached;
        Transform = rect ? new RectTransform() : new Transform();
        Transform.SceneObject = this;
        components.Add(Transform);
        IsActiveInScene = ShouldBeActive;
        JoinSiblings();
        (Transform as RectTransform)?.Refresh();
        Transform.RunPendingCallbacks();
    }

    public string Name { get; set; }
    public string Tag { get; set; } = "Untagged";

    /// <summary>The layer of this object only. Its children have their own.</summary>
    public int Layer { get; set; }

    /// <summary>The object's own flag. Setting it calls any OnEnable or OnDisable in the subtree before it returns.</summary>
    public bool Active
    {
        get => active;
        set
        {
            if (active == value) return;

            active = value;
            PropagateActive();
            Parent?.NotifyChildrenChanged();
        }
    }

    public bool IsActiveInScene { get; private set; }
    public Transform Transform { get; private set; }

    /// <summary>Throws if the object isn't a rectangle.</summary>
    public RectTransform RectTransform => Transform as RectTransform ?? throw new InvalidOperationException($"{Path} isn't a rectangle.");

    /// <summary>May be a node without a name, which paths skip.</summary>
    public SceneObject? Parent { get; private set; }

    public ChildList Children => new(this);

    /// <summary>In the interface, 0 is drawn first. Setting int.MaxValue moves it to the top.</summary>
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

    /// <summary>The children, without copying the list. Must not be kept while the tree may change.</summary>
    internal ReadOnlySpan<SceneObject> ChildSpan => CollectionsMarshal.AsSpan(children);

    /// <summary>The scene to which a root object belongs, if any.</summary>
    internal string? Scene { get; set; }
    internal bool IsKept { get; private set; }

    /// <summary>The list that contains this object; null for the root of a tree outside the world.</summary>
    List<SceneObject>? Siblings
    {
        get
        {
            if (Parent is not null) return Parent.children ??= [];

            return isDetached ? null : World.Roots;
        }
    }

    bool ShouldBeActive => active && !isDetached && !IsDestroyed && (Parent is null || Parent.IsActiveInScene);

    /// <summary>Makes a root object survive the loading of other scenes.</summary>
    public void KeepOnLoad()
    {
        IsKept = true;
        Scene = null;
    }

    /// <summary>
    /// Keeps position, rotation and scale in the world or, if <paramref name="keepPlace"/> is false, the local values.
    /// </summary>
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
        Transform.OnReparented(keepPlace, place.Position);
        NotifyParentChanged();
        PropagateActive();
    }

    /// <summary>
    /// Returns a copy of the subtree at the same local position, with "(Clone)" added to its name. Public fields and settable properties
    /// are copied, and references within the subtree point to the copies. Event handlers aren't copied, and private state only if it is
    /// marked with <see cref="ClonedAttribute"/>.
    /// </summary>
    public SceneObject Clone(SceneObject? parent = null) => Clone(parent, suffix: true);

    public override string ToString() => Path;

    internal SceneObject Clone(SceneObject? parent, bool suffix)
    {
        var copy = CloneDetached();
        if (suffix) copy.Name += "(Clone)";
        copy.Enter(parent);
        return copy;
    }

    /// <summary>Returns a copy that, like a template, is outside the world until <see cref="Enter"/> is called.</summary>
    internal SceneObject CloneDetached()
    {
        var map = new CloneMap();
        var copy = CopyTree(null, map);
        map.FillComponents();
        return copy;
    }

    /// <summary>Creates a node of a template. It is active but outside the world, so its components don't run.</summary>
    internal static SceneObject CreateDetached(string name, SceneObject? parent = null, bool rect = false) =>
        new(name, parent, rect, isDetached: parent is null);

    /// <summary>Makes a tree that was created outside the world part of it.</summary>
    internal void Enter(SceneObject? parent = null)
    {
        isDetached = false;
        Parent = parent.Alive;
        JoinSiblings();
        if (Parent is not null)
        {
            Transform.OnReparented(keepPlace: false, default);
            NotifyParentChanged();
        }

        PropagateActive();
    }

    /// <summary>
    /// Adds a detached tree's children to the world as roots. All are added before the first callback, as they may look for each other.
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
        NotifyAffected(first, static component => component.RunPendingCallbacks());
    }

    internal void NotifyResize() => Notify(Callback.Resize);

    internal bool HasCallback(Callback callbacks)
    {
        foreach (var component in Components)
            if (component.IsRunning && (Frame.Overridden(component.GetType()) & callbacks) != 0) return true;

        return false;
    }

    /// <summary>Calls a callback on each running component.</summary>
    internal void Notify(Callback callback, Collider? other = null)
    {
        for (int i = 0; i < components.Count; i++)
            if (components[i].IsRunning) components[i].Call(callback, other);
    }

    internal override void ReleaseResources()
    {
        int first = affected.Count;
        Collect(affected, inactive: true);
        NotifyAffected(first, static component => component.Leave());

        IsActiveInScene = false;
        while (children is { Count: > 0 } all)
        {
            // Remove all at once. Otherwise, the components would be notified of each child.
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
        var copy = CreateDetached(Name, parent, IsRect);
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

    /// <summary>Sets the flags of the whole subtree before calling any callback, so that each of them finds the final state.</summary>
    void PropagateActive()
    {
        if (ShouldBeActive == IsActiveInScene) return;

        int first = affected.Count;
        MarkActive(!IsActiveInScene);
        NotifyAffected(first, static component => component.RunPendingCallbacks());
    }

    /// <summary>Notifies the components added to the stack since the given index, and removes them.</summary>
    static void NotifyAffected(int first, Action<Component> notify)
    {
        for (int i = first, end = affected.Count; i < end; i++) notify(affected[i]);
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

/// <summary>A live view of an object's children.</summary>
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
