namespace UI;

/// <summary>A view that can fill itself from its module.</summary>
public abstract class MailSection : Component
{
    public abstract void ShowInfo(MailModule module);
}
