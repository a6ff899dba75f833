namespace Skeln;

/// <summary>The short way to an object's listener. A missing object is left alone, so optional nodes need no test.</summary>
public static class Listeners
{
    extension(SceneObject? go)
    {
        /// <summary>Makes this the one thing that a click does, which is what a recycled row needs.</summary>
        /// <param name="unless">
        /// Why the button can't be used now, or null when it can. As long as there is a reason it is grey, and a click only says why.
        /// </param>
        public void OnClick(Action handler, Func<Reason?>? unless = null)
        {
            go.SetListener(EventTriggerType.Click, (_, _) => handler());
            if (go != null) Refusal.Set(go, unless);
        }

        /// <summary>
        /// For arrows, plus and minus, emojis and the like, which people click in quick succession. Elsewhere the second half of a double
        /// click is lost: it would undo what the first has done, or hit what has come into its place.
        /// </summary>
        public void OnEachClick(Action handler, Func<Reason?>? unless = null)
        {
            go.OnClick(handler, unless);
            if (go != null) EventTriggerListener.Get(go).TakesEachClick = true;
        }

        /// <summary>The same as <c>OnClick</c> while it is allowed. Else the object answers no click, and the mouse shows that.</summary>
        public void OnClick(Action handler, bool isAllowed)
        {
            if (isAllowed)
                go.OnClick(handler);
            else
                go.RemoveListeners(EventTriggerType.Click);
        }

        /// <summary>Adds a handler to those of its kind, and the listener when it is missing.</summary>
        public EventTriggerListener? AddListener(EventTriggerType type, UIEvent handler)
        {
            if (go == null) return null;

            var listener = EventTriggerListener.Get(go);
            listener.AddListener(type, handler);
            return listener;
        }

        /// <summary>Replaces the handlers of a kind.</summary>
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

        /// <summary>Adds a handler only where the template has put a listener, and gives the object in that case.</summary>
        public SceneObject? AddToListener(EventTriggerType type, UIEvent handler)
        {
            if (go.Alive?.Find<EventTriggerListener>() == null) return null;

            go.AddListener(type, handler);
            return go;
        }
    }
}
