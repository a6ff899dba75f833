namespace DeepUI;

/// <summary>Base class of the data that a popup is opened with.</summary>
public class PopupData
{
    public virtual string name { get; set; } = "";

    /// <summary>Called by a <see cref="HistoricPopup"/> when its opening is complete.</summary>
    public Action<BasePopup>? onShown;
}

/// <summary>Data of a popup that belongs to an entity of the world map.</summary>
public interface IHistoricPopupData
{
    long EntityId { get; set; }

    object? Obj { get; set; }
}

public class HistoricMovingPopupData : PopupData, IHistoricPopupData
{
    public virtual long EntityId { get; set; }

    public virtual object? Obj { get; set; }
}
