using Skeln.Map;

namespace Skeln;

/// <summary>
/// Notifies listeners of gestures on the map. Only one gesture is handled per frame, which is the first that is recognised. Its listeners
/// are called when it starts, in each frame while it is active, and once when it has ended.
/// </summary>
public static class GestureManager
{
    /// <summary>In order of priority.</summary>
    static readonly GestureGroup[] gestureGroups =
        [new(new OneFingerTapGesture()), new(new LongTapGesture()), new(new DoubleClickGesture()), new(new DragGesture())];

    static bool isEnabled = true;

    public static void RegisterGestureListener(GestureType gestureType, Action<Gesture> callback) =>
        GroupOf(gestureType).Callbacks.Add(callback);
    public static void UnregisterGestureListener(GestureType type, Action<Gesture> callback) => GroupOf(type).Callbacks.Remove(callback);
    public static void SetEnable(bool enable) => isEnabled = enable;

    public static void Update(IReadOnlyList<IMapTouch> touches)
    {
        if (!isEnabled) return;

        foreach (var group in gestureGroups)
            if (group.Callbacks.Count > 0 && group.Update(touches)) return;
    }

    static GestureGroup GroupOf(GestureType type) => Array.Find(gestureGroups, group => group.Type == type)!;

    sealed class GestureGroup(Gesture gesture)
    {
        public GestureType Type => gesture.type;
        public List<Action<Gesture>> Callbacks { get; } = [];

        /// <returns>Whether the gesture was handled, so that no others are tried in this frame.</returns>
        public bool Update(IReadOnlyList<IMapTouch> touches)
        {
            if (gesture.state != GestureState.Ending && !Recognise(touches)) return false;

            // Callbacks can add or remove listeners.
            int initialCount = Callbacks.Count;
            for (int i = 0; i < initialCount && i < Callbacks.Count; i++) Callbacks[i](gesture);

            gesture.state = gesture.state == GestureState.Ending ? GestureState.Invalid : GestureState.Running;
            return true;
        }

        bool Recognise(IReadOnlyList<IMapTouch> touches)
        {
            bool recognised = gesture.Update(touches);
            if (recognised)
            {
                if (gesture.state == GestureState.Invalid) gesture.state = GestureState.Starting;
                return true;
            }

            // Listeners are notified of the end in a later frame.
            gesture.state = gesture.state == GestureState.Running ? GestureState.Ending : GestureState.Invalid;
            return false;
        }
    }
}
