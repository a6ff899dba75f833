namespace Logic;

[Later("Level")]
public sealed class LAdventure : Ins<LAdventure>
{
    public void ClearAdventureAck() { }
    public void OnEnterGame() { }
    public bool IsAdventureAckBack => false;
}
