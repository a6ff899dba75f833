namespace Logic;

[Later("Login")]
public sealed class LoginTimeOutException() : Exception("The server did not answer in time.");
