namespace LocalServer;

/// <summary>The owner of a character. It is saved in the character's own file, so that lost accounts can be rebuilt.</summary>
sealed class Owner
{
    public string UserType { get; set; } = "";
    public string UserName { get; set; } = "";
    public int ServerId { get; set; }
}
