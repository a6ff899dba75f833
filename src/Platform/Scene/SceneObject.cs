using System.Collections;

namespace Platform;

public sealed class SceneObject : EngineObject
{
    /// <summary>Below a rectangle it is a rectangle too.</summary>
    public SceneObject(string name, SceneObject? parent = null) { }
    public string Name { get; set; } = "";
    public string Tag { get; set; } = "";
    /// <summary>Of this object only.</summary>
    public int Layer { get; set; }
    /// <summary>Own flag; OnEnable or OnDisable of the subtree run inside the assignment.</summary>
    public bool Active { get; set; }
    public bool IsActiveInScene => default;
    public Transform Transform => null!;
    /// <summary>RectTransform throws on an object of the world.</summary>
    public RectTransform RectTransform => null!;
    /// <summary>Same local place; the name gets "(Clone)". Copies public fields and settable properties; references into the subtree point into the copy; handlers added by code and private state start fresh.</summary>
    public SceneObject Clone(SceneObject? parent = null) => null!;
    /// <summary>Survives scene loads.</summary>
    public void KeepOnLoad() { }
    /// <summary>Nodes without a name count here and in Children; only paths skip them.</summary>
    public SceneObject? Parent => default;
    /// <summary>False: the local numbers stay, not the place in the world.</summary>
    public void SetParent(SceneObject? parent, bool keepPlace = true) { }
    /// <summary>Foreach, Count and index; allocates nothing.</summary>
    public ChildList Children => default;
    /// <summary>0 is drawn first, int.MaxValue on top.</summary>
    public int SiblingIndex { get; set; }
    /// <summary>"Root/BtnClose", inactive ones too, the first that fits; throws with the full path.</summary>
    public SceneObject Child(string path) => null!;
    /// <summary>Null when missing.</summary>
    public SceneObject? FindChild(string path) => default;
    /// <summary>Component or interface, here or on a child; throws with the full path.</summary>
    public T Get<T>(string path = "") where T : class => null!;
    /// <summary>Null when missing.</summary>
    public T? Find<T>(string path = "") where T : class => default;
    /// <summary>Here, then in the parents.</summary>
    public T? FindAbove<T>() where T : class => default;
    /// <summary>Here, then depth first.</summary>
    public T? FindBelow<T>(bool inactive = false) where T : class => default;
    public T[] AllBelow<T>(bool inactive = false) where T : class => null!;
    /// <summary>OnCreate runs before it returns.</summary>
    public T Add<T>() where T : Component, new() => null!;
    public T GetOrAdd<T>() where T : Component, new() => null!;
    public Component Add(Type type) => null!;
    public Component? Find(Type type) => default;
}

public readonly struct ChildList : IReadOnlyList<SceneObject>
{
    public int Count => 0;
    public SceneObject this[int index] => throw new NotImplementedException();
    public Enumerator GetEnumerator() => default;
    IEnumerator<SceneObject> IEnumerable<SceneObject>.GetEnumerator() => throw new NotImplementedException();
    IEnumerator IEnumerable.GetEnumerator() => throw new NotImplementedException();
    public struct Enumerator { public readonly SceneObject Current => null!; public readonly bool MoveNext() => false; }
}
