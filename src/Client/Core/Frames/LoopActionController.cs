namespace Skeln;

/// <summary>
/// Callbacks of type <typeparamref name="T"/> that are called repeatedly, one per listener. They are stored in a flat array. Removing one
/// only marks its slot; the gaps are closed later. The order isn't preserved.
/// </summary>
public abstract class LoopActionController<T, K> where T : class where K : struct, ILoopNode<T>
{
    const int QueueInitLength = 256;

    readonly Dictionary<object, int> listenerToIndex = new(ListenerComparer.Instance);
    protected K[] m_Queue = new K[QueueInitLength];

    /// <summary>Number of used slots, including those marked as removed.</summary>
    protected int m_UpperBound;
    protected bool m_NeedResync;

    /// <summary>Returns the slot, or -1 if an argument is null or the listener already has a callback, which is kept.</summary>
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

    /// <summary>Takes effect immediately, even during a run.</summary>
    public virtual void RemoveAction(object? listener)
    {
        if (listener == null || !listenerToIndex.TryGetValue(listener, out int slot)) return;

        m_Queue[slot].IsUsing = false;
        m_NeedResync = true;
    }

    /// <summary>Calls all callbacks, starting with the last slot. If one throws, it is logged and the rest still run.</summary>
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

    /// <summary>Returns true if the array had to grow.</summary>
    public bool EnsureCapacity(int min)
    {
        if (m_Queue.Length >= min) return false;

        Array.Resize(ref m_Queue, Math.Max(min, m_Queue.Length * 2));
        return true;
    }

    /// <summary>Halves the array if it is large and less than a quarter full.</summary>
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

    /// <summary>Fills each gap with the last entry. Runs from the end, so that entry is always in use.</summary>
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
