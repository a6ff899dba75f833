namespace G4;

/// <summary>
/// Desktop notifications that are shown at a given time while the program is running, even in the background. Does nothing before Init.
/// </summary>
public sealed class PushMgr : Ins<PushMgr>
{
    public const string ChannelId = "Q5R8_Channel";
    const string DefaultIcon = "icon_1";

    bool isOn;

    internal LocalNotifications? m_MgrImp;

    public bool Open
    {
        set => SetState(value);
    }

    /// <summary>Enables notifications.</summary>
    public void Init()
    {
        if (m_MgrImp != null) return;

        isOn = true;
        m_MgrImp = new SceneObject("PushManager").Add<LocalNotifications>();
        m_MgrImp.SceneObject.KeepOnLoad();
    }

    public void DeInit()
    {
        m_MgrImp.Alive?.SceneObject.Destroy();
        m_MgrImp = null;
    }

    /// <summary>Disabling notifications also cancels those already scheduled.</summary>
    public void SetState(bool isOpen)
    {
        if (m_MgrImp == null) return;

        if (!isOpen) m_MgrImp.Pending.Clear();
        isOn = isOpen;
    }

    /// <summary>Schedules a notification, replacing an earlier one with the same id.</summary>
    /// <param name="ntfTime">Local time, unless its kind is UTC.</param>
    public void ScheduleNotification(int id, string title, string content, DateTime ntfTime, string? icon = null)
    {
        if (m_MgrImp != null && isOn)
            m_MgrImp.Pending[id] = new(title, content, ntfTime.ToUniversalTime(), string.IsNullOrEmpty(icon) ? DefaultIcon : icon);
    }

    public void CancelNotification(int id) => m_MgrImp.Alive?.Pending.Remove(id);
}

/// <summary>Shows each notification on the desktop when it is due.</summary>
sealed class LocalNotifications : Component
{
    public readonly record struct Notice(string Title, string Body, DateTime DeliveryTime, string Icon);

    public Dictionary<int, Notice> Pending { get; } = [];
    public Action<string, string, string> Show { get; set; } = Notifications.Show;

    protected override void OnUpdate()
    {
        foreach (var (id, notice) in Pending)
        {
            if (notice.DeliveryTime > Clock.UtcNow) continue;

            Pending.Remove(id);
            Show(notice.Title, notice.Body, notice.Icon);
        }
    }
}
