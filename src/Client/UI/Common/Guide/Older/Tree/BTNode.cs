namespace Guide;

public enum BTNodeStates { Success, Fail, Running }

/// <summary>A node of a scripted tutorial. Evaluate the root once a frame until it stops running.</summary>
public abstract class BTNode
{
    public BTNodeStates nodeState { get; protected set; }

    /// <summary>Evaluates the node. If it throws, the exception is logged and the node fails.</summary>
    public BTNodeStates Evaluate()
    {
        try
        {
            nodeState = DoEvaluate();
            return nodeState;
        }
        catch (Exception error)
        {
            D.Error($"DoEvaluate exception in BTNode : {GetType().Name}, exception : {error}");
            return BTNodeStates.Fail;
        }
    }

    /// <summary>Prepares the node for another run.</summary>
    public virtual void Reset() { }

    protected abstract BTNodeStates DoEvaluate();
}

/// <summary>Continues with one of two nodes, depending on whether the condition succeeds or fails.</summary>
public sealed class BTCondition(BTNode? condition, BTNode? trueNode, BTNode? falseNode) : BTNode
{
    public override void Reset()
    {
        condition?.Reset();
        falseNode?.Reset();
        trueNode?.Reset();
    }

    protected override BTNodeStates DoEvaluate()
    {
        if (condition == null || trueNode == null || falseNode == null)
        {
            Log.Info("In BTCondition args error");
            return BTNodeStates.Fail;
        }

        return condition.Evaluate() switch
        {
            BTNodeStates.Success => trueNode.Evaluate(),
            BTNodeStates.Fail => falseNode.Evaluate(),
            _ => BTNodeStates.Running,
        };
    }
}
