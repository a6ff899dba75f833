namespace Game.Data;

[Later("City")]
public sealed class QuestGameData
{
    public void Init() { }
}
