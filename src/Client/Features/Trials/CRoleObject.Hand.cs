namespace Vela.Client;

public partial class CRoleObject // played by hand
{
    bool _isPlayed;

    /// <summary>Its player moves it, or has it strike. On adventures the server hears of it once: what plays itself gets no best grade.</summary>
    internal void FeelHand()
    {
        if (_isPlayed || GameSceneManager.bInNormalScene())
            return;
        _isPlayed = true; // the role is a new one in each scene
        TellTried("hand");
    }
}
