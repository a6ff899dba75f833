namespace Skeln;

/// <summary>
/// Callbacks of type <typeparamref name="T"/> that are performed again and again, one for each listener. They lie in a flat array:
/// a removal only marks its slot, and one sweep closes the gaps before the next performance. Their order is not kept.
/// </summary>
public abstract class LoopActionController<T, K> where T : class where K : struct, ILoopNode<T>
{
    const int QueueInitLength = 256;

    readonly Dictionary<object, int> listenerToIndex = new(ListenerComparer.Instance);
    protected K[] m_Queue = new K[QueueInitLength];

    /// <summary>The number of slots that are taken, the marked ones included.</summary>
    protected int m_UpperBound;
    protected bool m_NeedResync;

    /// <summary>Gives the slot, or -1 when an argument is missing or the listener already has a callback, which then stays.</summary>
    public virtual int AddAction(object? listener, T? action)
    {
        if (listener == null || action == null) return -1;

        if (!listenerToIndex.TryGetValue(listener, out int slot))
        {
            EnsureCapacity(m_UpperBound + 1);
            slot = m_UpperBound++;
            listenerToIndex[listener] = slot;
        }

        if (m_Queue[slot].IsUsing) return -1;

        m_Queue[slot].SetValue(listener, action, isUsing: true);
        return slot;
    }

    /// <summary>Takes effect at once, even in the middle of a performance.</summary>
    public virtual void RemoveAction(object? listener)
    {
        if (listener == null || !listenerToIndex.TryGetValue(listener, out int slot)) return;

        m_Queue[slot].IsUsing = false;
        m_NeedResync = true;
    }

    /// <summary>Calls every callback, from the last slot down. One that throws is logged and the rest still run.</summary>
    public virtual void Perform()
    {
        if (m_NeedResync) Resync();
        for (int i = m_UpperBound - 1; i >= 0; i--) DoPerform(ref m_Queue[i]);
    }

    public void WipeQueue()
    {
        Array.Clear(m_Queue, 0, m_UpperBound);
        listenerToIndex.Clear();
        m_UpperBound = 0;
    }

    /// <summary>True if the array had to grow.</summary>
    public bool EnsureCapacity(int min)
    {
        if (m_Queue.Length >= min) return false;

        Array.Resize(ref m_Queue, Math.Max(min, m_Queue.Length * 2));
        return true;
    }

    /// <summary>Halves a large array of which less than a quarter is used.</summary>
    public void TrimExcess()
    {
        if (m_Queue.Length > 2 * QueueInitLength && m_Queue.Length / 4 > m_UpperBound)
            Array.Resize(ref m_Queue, m_Queue.Length / 2);
    }

    protected abstract void InvokeAction(ref K node);

    protected void DoPerform(ref K node)
    {
        if (!node.IsUsing) return;

        try
        {
            InvokeAction(ref node);
        }
        catch (Exception e)
        {
            D.Error($"{e.Message}\r\n{e.StackTrace}");
        }
    }

    /// <summary>Closes the gaps from the top down, so that whatever fills one is known to be live.</summary>
    protected void Resync()
    {
        for (int i = m_UpperBound - 1; i >= 0; i--)
        {
            if (!m_Queue[i].IsUsing)
                RemoveNode(i, --m_UpperBound);
        }

        m_NeedResync = false;
    }

    protected virtual void RemoveNode(int nodeIndex, int lastNodeIndex)
    {
        listenerToIndex.Remove(m_Queue[nodeIndex].Listener);
        if (nodeIndex != lastNodeIndex)
        {
            m_Queue[nodeIndex] = m_Queue[lastNodeIndex];
            listenerToIndex[m_Queue[nodeIndex].Listener] = nodeIndex;
        }

        m_Queue[lastNodeIndex] = default;
    }
}

/// <summary>A slot of a <see cref="LoopActionController{T,K}"/>.</summary>
public interface ILoopNode<T>
{
    object Listener { get; }
    T Action { get; }
    bool IsUsing { get; set; }
    void SetValue(object newListener, T newAction, bool isUsing);
}

public record struct LoopNode<T>(object Listener, T Action, bool IsUsing) : ILoopNode<T>
{
    public void SetValue(object newListener, T newAction, bool isUsing) => this = new(newListener, newAction, isUsing);
}
