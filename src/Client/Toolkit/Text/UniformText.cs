namespace UI;

/// <summary>Sets the same text on all labels below it.</summary>
public sealed class UniformText : Component
{
    public string m_Key = "", m_Text = "";

    /// <summary>Setting this clears the key.</summary>
    public string Text
    {
        get => m_Key == "" ? m_Text : SkelnText.Escape(LocalizationMgr.GetUIString(m_Key));
        set
        {
            m_Key = "";
            m_Text = value;
            Refresh();
        }
    }

    /// <summary>The labels only show a new key the next time the component is enabled.</summary>
    public string Key { get => m_Key; set => m_Key = value; }

    protected override void OnEnable()
    {
        // Without a key or text, the labels keep what their template or the window has set.
        if (m_Key != "" || m_Text != "") Refresh();
    }

    void Refresh()
    {
        foreach (var label in SceneObject.AllBelow<Text>(inactive: true)) label.Value = Text;
    }
}
