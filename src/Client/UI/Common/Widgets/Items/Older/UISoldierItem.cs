/*
 * Shows one soldier in a small window whose whole state is in the request object. The setters of
 * Count and IsSelected write to that object and call Refresh, which draws everything from it
 * again. OnLoad connects scrolling and clicks once, and OnShown draws the item before it reports
 * to loadedCallback. Because the request is changed in place, its creator sees the new values too.
 */
namespace Public;

public sealed class UISoldierItemData : UIData
{
    /// <summary>Parent node of the item.</summary>
    public required SceneObject attachNode;

    /// <summary>The item gets this node's position, rotation and scale. If null, it is at the parent's origin.</summary>
    public Transform? transform;

    public bool isUpgrade, isShowCount, isSelected;
    /// <summary>
    /// The item itself doesn't use index; it only hands it back to loadedCallback, so that the
    /// caller knows which item is ready.
    /// </summary>
    public int count, cfgId, index;

    /// <summary>The list that scrolls when the player drags the item.</summary>
    public SceneObject? scrollRect;

    public Action<UISoldierItem>? clickCallback;
    public Action<UISoldierItem, int>? loadedCallback;
}

/// <summary>A small window for one kind of soldier, with picture, level and count, and whether it is selected.</summary>
public sealed class UISoldierItem(UISoldierItemData request) : UIBase(request)
{
    [PopupField("selected")] SceneObject selection;
    [PopupField("img")] Image picture;
    [PopupField("img/lv/txt")] Text level;
    [PopupField("img/num")] Text number;

    public override string assetPath => "public/sp_icon_soldier";
    public override bool SyncLoad => true;

    public int Count
    {
        get => request.count;
        set
        {
            request.count = value;
            Refresh();
        }
    }

    public bool IsSelected
    {
        get => request.isSelected;
        set
        {
            request.isSelected = value;
            Refresh();
        }
    }

    public bool IsUpgrade => request.isUpgrade;

    public void Refresh(int cfgId, int count)
    {
        // The id must be set before Count, whose setter triggers the redraw.
        request.cfgId = cfgId;
        Count = count;
    }

    public void SetGrey(bool isGray) => picture.Grey = isGray;

    public void SetScrollRectFilter(SceneObject? scrollRect) =>
        HostSceneObjectWrap.SetEventTriggerInScrollRectFilter(sceneObject, scrollRect);

    public override void Refresh()
    {
        var place = request.transform.Alive is { } model
            ? new TransformInfo { position = model.LocalPosition, rotation = model.LocalRotation, scale = model.LocalScale }
            : TransformInfo.Origin;
        // The parent is set before the place, since the position, rotation and scale are relative
        // to it. This happens on each refresh, so changes to the request's transform take effect
        // then.
        sceneObject.SetParent(request.attachNode, keepPlace: false);
        place.ApplyTo(rectTransform);
        // An id without a row leaves the previous picture, texts and selection mark, though the
        // item has already been moved.
        if (CH<CSoldier>.I(request.cfgId) is not { } row) return;

        UIHelper.SetImage(picture, row.DisplayKey);
        level.Value = $"{row.Lvl}";
        number.Value = request.isShowCount ? $"{request.count}" : "";
        selection.Active = request.isSelected;
    }

    protected override void OnLoad()
    {
        SetScrollRectFilter(request.scrollRect);
        if (request.clickCallback is { } onClick) sceneObject.OnClick(() => onClick(this));
        request.attachNode.Active = true;
    }

    protected override void OnShown()
    {
        Refresh();
        request.loadedCallback?.Invoke(this, request.index);
    }
}
