namespace Logic;

/// <summary>The entrance has used up its tries.</summary>
public sealed class LoginTimeOutException(string message = "The server did not answer in time.") : Exception(message);
