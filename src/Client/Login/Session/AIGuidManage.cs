namespace Logic;

[Later("Login")]
public sealed class AIGuidManage : Ins<AIGuidManage>
{
    public void Init() { }
    public void DeInit() { }
}
