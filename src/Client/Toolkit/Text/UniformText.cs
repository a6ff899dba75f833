namespace UI;

/// <summary>Gives one text to all labels below it, such as the face and the shadow of a button's caption.</summary>
public sealed class UniformText : Component
{
    public string m_Key = "", m_Text = "";

    /// <summary>Writing it drops the key.</summary>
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

    /// <summary>The labels take a new key when the component is next enabled.</summary>
    public string Key { get => m_Key; set => m_Key = value; }

    protected override void OnEnable()
    {
        // With neither, the labels keep what their template or the window gave them.
        if (m_Key != "" || m_Text != "") Refresh();
    }

    void Refresh()
    {
        foreach (var label in SceneObject.AllBelow<Text>(inactive: true)) label.Value = Text;
    }
}
