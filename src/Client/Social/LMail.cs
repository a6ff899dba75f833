namespace Logic;

[Later("Mail")]
public sealed class LMail : SessionIns<LMail>
{
    public void Init() { }
    public int GetMailRedPointNum() => 0;
}
