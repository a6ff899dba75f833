namespace Logic;

[Later("Mail")]
public sealed class LMail : Ins<LMail>
{
    public void Init() { }
    public void DeInit() { }
    public int GetMailRedPointNum() => 0;
}
