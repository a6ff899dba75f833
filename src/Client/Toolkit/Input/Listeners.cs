namespace Skeln;

/// <summary>Shortcuts to an object's listener. They ignore missing objects, so optional nodes need no check.</summary>
public static class Listeners
{
    extension(SceneObject? go)
    {
        /// <summary>Replaces all click handlers, as needed for recycled rows.</summary>
        /// <param name="unless">
        /// Returns why the button can't be used now, or null if it can. While there is a reason, the button is grey and a click shows the
        /// reason instead.
        /// </param>
        public void OnClick(Action handler, Func<Reason?>? unless = null)
        {
            go.SetListener(EventTriggerType.Click, (_, _) => handler());
            if (go != null) Refusal.Set(go, unless);
        }

        /// <summary>
        /// For arrows, plus and minus buttons, emojis and the like, which are clicked in quick succession. With <c>OnClick</c>, the second
        /// half of a double click is ignored, since it could undo the first or hit another control that has appeared in the same place.
        /// Even here, a click that sends a request isn't repeated that way.
        /// </summary>
        public void OnEachClick(Action handler, Func<Reason?>? unless = null)
        {
            go.OnClick(handler, unless);
            if (go != null) EventTriggerListener.Get(go).AcceptsEachClick = true;
        }

        /// <summary>
        /// Like <c>OnClick</c> if it is allowed. Otherwise, the object doesn't react to clicks, and the mouse pointer shows that.
        /// </summary>
        public void OnClick(Action handler, bool isAllowed)
        {
            if (isAllowed)
                go.OnClick(handler);
            else
                go.RemoveListeners(EventTriggerType.Click);
        }

        /// <summary>Adds a handler to the existing ones, and the listener itself if it is missing.</summary>
        public EventTriggerListener? AddListener(EventTriggerType type, UIEvent handler)
        {
            if (go == null) return null;

            var listener = EventTriggerListener.Get(go);
            listener.AddListener(type, handler);
            return listener;
        }

        /// <summary>Replaces all handlers of that type.</summary>
        public EventTriggerListener? SetListener(EventTriggerType type, UIEvent handler)
        {
            go.RemoveListeners(type);
            return go.AddListener(type, handler);
        }

        public EventTriggerListener? RemoveListeners(EventTriggerType type)
        {
            var listener = go.Alive?.Find<EventTriggerListener>();
            listener.Alive?.RemoveListener(type);
            return listener;
        }

        /// <summary>Adds a handler only if the object already has a listener. Returns the object in that case, otherwise null.</summary>
        public SceneObject? AddToListener(EventTriggerType type, UIEvent handler)
        {
            if (go.Alive?.Find<EventTriggerListener>() == null) return null;

            go.AddListener(type, handler);
            return go;
        }
    }
}
