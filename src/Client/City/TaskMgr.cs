namespace Logic;

[Later("City")]
public sealed class TaskMgr : Ins<TaskMgr>
{
    public void InitData() { }
    public void UnInitData() { }
    public void QuestInfoReq() { }
}
