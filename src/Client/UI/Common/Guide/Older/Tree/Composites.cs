using static Guide.BTNodeStates;

namespace Guide;

/// <summary>A node with children. It shares the list that it is given.</summary>
public abstract class BTComposite(List<BTNode>? children) : BTNode
{
    readonly List<BTNode> childList = children ?? [];

    public void AddNode(BTNode node) => childList.Add(node);

    public override void Reset() => childList.ForEach(child => child.Reset());

    /// <summary>Evaluates the children in order as long as they return this result. Returns the first different one, if any.</summary>
    protected BTNodeStates While(BTNodeStates goOn) =>
        childList.Select(child => child.Evaluate()).FirstOrDefault(result => result != goOn, goOn);

    /// <summary>Evaluates all children. Returns the first of these results that any child has returned.</summary>
    protected BTNodeStates Together(BTNodeStates first, BTNodeStates second, BTNodeStates otherwise)
    {
        var results = childList.ConvertAll(child => child.Evaluate());
        return results.Contains(first) ? first
            : results.Contains(second) ? second
            : otherwise;
    }
}

public sealed class BTSelector(List<BTNode>? children = null) : BTComposite(children)
{
    protected override BTNodeStates DoEvaluate() => While(Fail);
}

public sealed class BTSequence(List<BTNode>? children = null) : BTComposite(children)
{
    protected override BTNodeStates DoEvaluate() => While(Success);
}

public sealed class BTParallerAllAnd(List<BTNode>? children = null) : BTComposite(children)
{
    protected override BTNodeStates DoEvaluate() => Together(Running, Fail, Success);
}

public sealed class BTParallerAllOr(List<BTNode>? children = null) : BTComposite(children)
{
    protected override BTNodeStates DoEvaluate() => Together(Running, Success, Fail);
}

public sealed class BTParallerAny(List<BTNode>? children = null) : BTComposite(children)
{
    protected override BTNodeStates DoEvaluate() => Together(Fail, Success, Running);
}

public sealed class BTParallerAnyAnd(List<BTNode>? children = null) : BTComposite(children)
{
    protected override BTNodeStates DoEvaluate() => Together(Fail, Running, Success);
}

public sealed class BTParallerAnyOr(List<BTNode>? children = null) : BTComposite(children)
{
    protected override BTNodeStates DoEvaluate() => Together(Success, Running, Fail);
}
