namespace Public;

/// <summary>Small operations shared by many windows. Most of them silently ignore missing objects, children and components.</summary>
public static partial class UIHelper
{
    public delegate void OnItemFunc(int index, SceneObject item, object? data);

    const float DefaultClickInterval = .5f;

    public static SceneObject? GetChild(SceneObject? sceneObject, string path) => sceneObject.Alive?.FindChild(path);

    /// <summary>Returns a component of the node at the path or, without a path, of the object itself.</summary>
    public static T? GetComponent<T>(SceneObject? sceneObject, string? path = null)
        where T : class => sceneObject.Alive?.Find<T>(path ?? "");

    public static T? GetAddComponent<T>(SceneObject? sceneObject) where T : Component, new() => sceneObject.Alive?.GetOrAdd<T>();

    public static void RemoveComponent<T>(SceneObject? sceneObject) where T : Component => sceneObject.Alive?.Find<T>()?.Destroy();

    /// <summary>Returns a name exactly as its owner wrote it, on one line and with all markup disabled.</summary>
    public static string PlainName(string? name) => Text.Plain((name ?? "").ReplaceLineEndings(" "));

    /// <summary>Searches from the object upwards, but not the top node of the hierarchy.</summary>
    public static T? GetParent<T>(Transform? tr) where T : class
    {
        for (var node = tr.Alive?.SceneObject; node != null && node.Parent != null; node = node.Parent)
            if (node.Find<T>() is { } found) return found;
        return null;
    }

    public static void SetText(SceneObject? sceneObject, string childPath, string content) =>
        GetComponent<Text>(sceneObject, childPath).Alive?.Value = content;

    /// <summary>Sets the text on all layers of a button's caption.</summary>
    public static void SetButtonText(SceneObject? buttonObj, string txt)
    {
        var caption = GetChild(buttonObj, "UniformText").Alive ?? buttonObj;
        GetComponent<UniformText>(caption).Alive?.Text = txt;
        foreach (string layer in (ReadOnlySpan<string>)["txt1", "txt2", "txt3"]) SetText(caption, layer, txt);
    }

    /// <summary>Shows a tab's name and, in smaller letters, a count and its total.</summary>
    public static void SetTabText(SkelnTab tab, string key, int count, int of)
    {
        string caption = $"{LocalizationMgr.Get(key)}<size=26>{Aside($"{count}/{of}")}</size>";
        tab.UpdateTabText(caption, caption);
    }

    /// <summary>Adds a handler, or replaces all handlers of that type. Logs an error if the object is missing.</summary>
    public static void AddListener(EventTriggerType eventType, SceneObject? sceneObject, UIEvent handler, bool isRemoveHaveSameTypeListener)
    {
        if (sceneObject == null)
            D.Error("AddListener sceneObject is null!");
        else if (isRemoveHaveSameTypeListener)
            sceneObject.SetListener(eventType, handler);
        else
            sceneObject.AddListener(eventType, handler);
    }

    /// <summary>Only adds the handler if the object already has a listener.</summary>
    public static void AddListener(EventTriggerType eventType, SceneObject? eventObj, UIEvent handler) =>
        eventObj.AddToListener(eventType, handler);

    /// <summary>Unlike <see cref="RemoveListenr"/>, logs an error if the object is missing.</summary>
    public static void RemoveListener(EventTriggerType eventType, SceneObject? sceneObject)
    {
        if (sceneObject == null) D.Error("RemoveListener sceneObject is null!");
        sceneObject.RemoveListeners(eventType);
    }

    public static void RemoveListenr(EventTriggerType eventType, SceneObject? eventObj) => eventObj.RemoveListeners(eventType);

    /// <summary>
    /// Returns false if the click follows the last accepted one too soon, within half a second of real time.
    /// </summary>
    public static bool CheckClick(ref float lastClickTime, float limitTime = 0)
    {
        if (Clock.RealTime - lastClickTime <= (limitTime > 0 ? limitTime : DefaultClickInterval)) return false;

        lastClickTime = Clock.RealTime;
        return true;
    }

    /// <summary>Returns everything that a touch at the pointer would hit, topmost first.</summary>
    public static List<SceneObject> IsPointerOverUIObject()
    {
        List<SceneObject> hits = [];
        UIInput.FindHits(Input.Pointer, hits);
        return hits;
    }

    public static bool IsUnderPointer(RectTransform area) =>
        area.ScreenToLocal(Input.Pointer, GameInstance.UICamera, out var point) && area.Rect.Contains(point);

    public static void ShowPlayerInfoMenuWhenClickHead(SceneObject? go, long playerId)
    {
        if (playerId != 0) go.OnClick(() => UIOtherPlayerData.Open(playerId, overPanels: true));
    }

    /// <summary>Lets a drag on the item move the carousel around it.</summary>
    public static void AddItemDrag(ScrollViewPro scrollViewPro, SceneObject rewardItemGo) => scrollViewPro.FollowDragsOn(rewardItemGo);

    /// <summary>Returns a copy in exactly the same place.</summary>
    public static SceneObject Clone(SceneObject sceneObject) => sceneObject.Clone(sceneObject.Parent);

    public static SceneObject CloneAndSetParent(SceneObject sceneObject, SceneObject? parent) => sceneObject.Clone(parent);

    /// <summary>
    /// Shows the given number of children, named "0", "1" and so on. If there are too few, the first one is cloned. Returns false if there
    /// is none.
    /// </summary>
    /// <param name="isRset">Whether to place new copies at the container's origin. Not used.</param>
    public static bool FillList(SceneObject? go, int count, object? data = null, OnItemFunc? func = null, bool isRset = false)
    {
        if (go == null || go.Children.Count == 0) return false;

        UIMgr.HideAllChilds(go);
        for (int i = 0; i < count; i++)
        {
            bool isNew = i >= go.Children.Count;
            var item = isNew ? Clone(go.Children[0]) : go.Children[i];
            if (isNew && isRset) item.Transform.ResetLocal();
            item.Active = true;
            item.Name = $"{i}";
            func?.Invoke(i, item, data);
        }

        return true;
    }

    /// <summary>Shows the given number of children, and fills each one by its index.</summary>
    public static bool FillList(SceneObject? go, int count, Action<SceneObject, int> fill) =>
        FillList(go, count, func: (index, child, _) => fill(child, index));

    /// <summary>Shows and fills a child for each item.</summary>
    public static bool FillList<T>(SceneObject? go, IReadOnlyList<T> items, Action<SceneObject, T> fill) =>
        FillList(go, items.Count, (child, index) => fill(child, items[index]));

    /// <summary>Shows the items in the existing slots of a template, and hides unused slots.</summary>
    public static void FillSlots<T>(IEnumerable<SceneObject> slots, IReadOnlyList<T> items, Action<SceneObject, T> fill)
    {
        foreach (var (place, slot) in slots.Index())
        {
            slot.Active = place < items.Count;
            if (slot.Active) fill(slot, items[place]);
        }
    }

    /// <inheritdoc cref="FillSlots{T}"/>
    public static void FillSlots<TWidget, T>(IEnumerable<TWidget> slots, IReadOnlyList<T> items, Action<TWidget, T> fill)
        where TWidget : UIWidgetBase
    {
        foreach (var (place, slot) in slots.Index())
        {
            slot.SetRootVisible(place < items.Count);
            if (place < items.Count) fill(slot, items[place]);
        }
    }

    /// <summary>The nodes of a template that are numbered from 1: "Item1", "Item2" and so on.</summary>
    public static IEnumerable<SceneObject> NumberedNodes(SceneObject parent, string path, int count) =>
        Enumerable.Range(1, count).Select(number => parent.Child($"{path}{number}"));
}
