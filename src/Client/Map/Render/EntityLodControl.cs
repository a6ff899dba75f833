namespace Render;

/// <summary>Controls what an entity shows at different camera heights: one of its states, or nothing.</summary>
public sealed class EntityLodControl<T> where T : Entity
{
    public const int Nothing = -1;

    readonly Dictionary<int, EntityLodState<T>> lodStates = [];

    /// <summary>The last level at which something was shown.</summary>
    public int Lod { get; private set; }

    public EntityLodState<T>? CurrentState { get; private set; }

    public void AddLodState(int lod, EntityLodState<T> state) => lodStates.Add(lod, state);

    public EntityLodState<T>? GetLodState(int lod) => lodStates.GetValueOrDefault(lod);

    public void ChangeToLod(int lod)
    {
        var next = lod == Nothing ? null : lodStates[lod];
        if (next != null) Lod = lod;
        if (next == CurrentState) return;

        CurrentState?.Exit();
        CurrentState = next;
        next?.Enter();
    }

    public void Refresh() => CurrentState?.Refresh();

    public void Destroy()
    {
        CurrentState = null;
        foreach (var state in lodStates.Values) state.Destroy();
        lodStates.Clear();
    }
}
