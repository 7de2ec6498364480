using Vela.Client.Core;

namespace Vela.Client;

/// <summary>Ties the client's logic together: <c>Instance.Get&lt;Game&gt;()</c>.</summary>
public sealed partial class Game
{
    readonly GameCore m_gameCore = new();

    public IGameCore GetCore() => m_gameCore;
}
