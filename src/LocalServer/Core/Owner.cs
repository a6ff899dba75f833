namespace LocalServer;

/// <summary>Stands in the character's own file, so that the accounts can be made anew.</summary>
sealed class Owner
{
    public string UserType { get; set; } = "";
    public string UserName { get; set; } = "";
    public int ServerId { get; set; }
}
