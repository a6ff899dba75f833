/*
 * Keeps a tree of transforms: a node stores its position, orientation and scale, and its children
 * by name in the order they were added. addChild and removeChild update both sides of a link, the
 * parent's mChildren and the child's parent field, whereas setParent alone changes only the
 * child's side. createChild gets a new node from the subclass through createChildImpl and attaches
 * it with addChild.
 */
using static GameEngine.ExceptionCodes;

namespace GameEngine;

/// <summary>A node of a tree, with a local position and children whose names are unique.</summary>
public abstract class Node(string name = "") : AllocatedObject
{
    protected readonly OrderedDictionary<string, Node> mChildren = [];
    Node? parent;
    string name = name;
    Quaternion orientation = Quaternion.Identity;
    Vector3 position;
    Vector3 size = Vector3.One;

    public string getName() => name;
    /// <summary>
    /// The parent's mChildren keeps the name that was current in addChild as its key, and removal
    /// looks up the current name, so name a node before attaching it.
    /// </summary>
    public void setName(string name) => this.name = name;
    public virtual Node? getParent() => parent;
    public virtual void setParent(Node? parent) => this.parent = parent;

    public virtual Vector3 getPosition() => position;
    public virtual void setPosition(Vector3 position) => this.position = position;
    public virtual void setPosition(float x, float y, float z) => setPosition(new Vector3(x, y, z));

    public virtual Quaternion getOrientation() => orientation;
    /// <summary>
    /// A zero quaternion can't be normalized, so it becomes the identity. Others are scaled to
    /// length 1: (0, 0, 0, 2) becomes (0, 0, 0, 1).
    /// </summary>
    public virtual void setOrientation(Quaternion q) => orientation = q == Quaternion.Zero ? Quaternion.Identity : Quaternion.Normalize(q);
    /// <summary>
    /// Takes w first, while the Quaternion constructor takes it last.
    /// </summary>
    public virtual void setOrientation(float w, float x, float y, float z) => setOrientation(new Quaternion(x, y, z, w));
    public virtual void resetOrientation() => orientation = Quaternion.Identity;

    public virtual Vector3 getScale() => size;
    public virtual void setScale(Vector3 scale) => size = scale;
    public virtual void setScale(float x, float y, float z) => setScale(new Vector3(x, y, z));
    public virtual void scale(Vector3 factors) => size *= factors;
    public virtual void scale(float x, float y, float z) => scale(new Vector3(x, y, z));

    /// <summary>Only adds the parent's position. Its rotation, scale and ancestors are ignored.</summary>
    public virtual Vector3 getWorldPosition() => (parent?.getPosition() ?? Vector3.Zero) + position;
    /// <summary>
    /// The node's own rotation is applied first, then the parent's, which is why the parent's
    /// stands on the left.
    /// </summary>
    public virtual Quaternion getWorldOrientation() => (parent?.getOrientation() ?? Quaternion.Identity) * orientation;

    public virtual Node? createChild() => attach(createChildImpl(""));
    public virtual Node? createChild(string name) => attach(createChildImpl(name));

    /// <summary>Throws if there already is a child with that name.</summary>
    public virtual void addChild(Node child)
    {
        if (child.parent is { } other)
            Exception.GE_EXCEPT(ERR_INVALIDPARAMS, $"Node '{child.name}' already was a child of '{other.name}'.", "Node::addChild");

        mChildren.Add(child.name, child);
        child.setParent(this);
    }

    public virtual ushort numChildren() => (ushort)mChildren.Count;
    public virtual Node? getChild(ushort index) => index < mChildren.Count ? mChildren.GetAt(index).Value : null;
    public virtual Node getChild(string name) => requireChild(name, "Node::getChild");

    public virtual Node? removeChild(ushort index)
    {
        // Removing a child moves the later ones down by one, so a loop that removes by index
        // should run backwards.
        if (index < mChildren.Count) return removeChild(getChild(index));

        Exception.GE_EXCEPT(ERR_INVALIDPARAMS, "Child index out of bounds.", "Node::getChild");
        return null;
    }

    public virtual Node? removeChild(string name) => removeChild(requireChild(name, "Node::removeChild"));

    public virtual Node? removeChild(Node? node)
    {
        if (node != null && mChildren.Remove(node.name, out var child)) child.setParent(null);
        return node;
    }

    public virtual void removeAllChildren()
    {
        // The children are only detached, not destroyed. Their setParent must not change mChildren
        // while this loop runs.
        foreach (var child in mChildren.Values) child.setParent(null);
        mChildren.Clear();
    }

    public override void destroy()
    {
        removeAllChildren();
        parent?.removeChild(this);
        base.destroy();
    }

    /// <summary>
    /// May return null, in which case createChild adds nothing. A returned node must not have a
    /// parent yet, since addChild reports that as an error.
    /// </summary>
    protected abstract Node? createChildImpl(string name);

    Node? attach(Node? child)
    {
        if (child != null) addChild(child);
        return child;
    }

    Node requireChild(string name, string source)
    {
        if (!mChildren.ContainsKey(name))
            Exception.GE_EXCEPT(ERR_ITEM_NOT_FOUND, $"Child node named {name} does not exist.", source);
        // Throws for a missing name even if GE_EXCEPT returns, so callers never get null.
        return mChildren[name];
    }
}

/// <summary>The node of a scene object. Children can be added, but it can't create any.</summary>
public sealed class SceneNode : Node
{
    protected override Node? createChildImpl(string name) => null;
}
