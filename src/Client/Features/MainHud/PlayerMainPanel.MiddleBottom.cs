namespace Vela.Client;

public partial class PlayerMainPanel // the middle below: chat, and what the role can do where it stands
{
    void InitMidBottom()
    {
        BindChannel("Chat");
        RegistNpcBtnFuncs();
        InitChat();
        InitGestures();
        InitWedding();
    }

    /// <summary>What the last scene offered is far away now.</summary>
    partial void OnRoleRemoveMidBottom() => CloseInteractive();

    partial void RegistNpcBtnFuncs();
    partial void InitChat();
    partial void InitGestures();
    partial void InitWedding();
}
