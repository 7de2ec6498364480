/*
 * Asks a state server for the list of game servers and puts the answer into the serverList that
 * the rest of the manager reads. RequestServerState splits stateServer and starts a
 * ServerStateSock, which sends one request when connected, gathers bytes until a whole frame is
 * there, unpacks it if needed and cuts it into lines. These come back through EventAsyncHelper to
 * OnStateSockRecieveData, which fills the list, sets dataIsReady and calls onServerListOK. Whoever
 * wants the outcome must have set onServerListOK by then.
 */
using System.Buffers.Binary;
using System.Text;
using Vela.Client.Core.Net;

namespace Vela.Client;

public sealed partial class ServerStateManager // asking a server how busy the others are
{
    /// <summary>Address, port and publisher's number of the server that knows, joined by ":". The sample game has none.</summary>
    public string stateServer { get; set; } = "";

    /// <summary>
    /// Returns before the answer is there. With an empty or malformed stateServer it just logs:
    /// onServerListOK isn't called and dataIsReady keeps its value.
    /// </summary>
    public void RequestServerState()
    {
        if (stateServer == "")
        {
            LogHelper.Warning("RequestServerState --> ipinfo not in config!");
            return;
        }
        // Further parts may follow: "host:7000:3:x" gives port 7000 and number 3, while
        // "host:7000" fails for want of a third part.
        if (stateServer.Split(':') is not [var ip, var portText, var issuer, ..] || !int.TryParse(portText, out var port) || !int.TryParse(issuer, out var issuerId))
        {
            LogHelper.Warning("RequestServerState -->ipinfo config Error");
            return;
        }
        dataIsReady = false;
        new ServerStateSock(issuerId, OnStateSockRecieveData).Connect(ip, port);
    }

    /// <param name="lines">None when there was no answer.</param>
    void OnStateSockRecieveData(string[]? lines)
    {
        // Null means no connection, a close before the whole frame, or a frame that can't be read.
        // The old serverList then stays, but dataIsReady remains false.
        if (lines == null)
        {
            LogHelper.Warning("OnTextSockConnectFailed -->Can't get server list data!");
            onServerListOK?.Invoke(false);
            return;
        }
        // areaDic isn't touched, so GetInfoById goes on answering from what ReadLocalServerList
        // put there.
        serverList.Clear();
        var unnumbered = 0;
        foreach (var line in lines)
            if (ReadState(line, ref unnumbered) is { } server)
                serverList[server.ID] = server;
            else
                LogHelper.Warning($"The state server's line can't be read: {line}");
        dataIsReady = serverList.Count > 0;
        onServerListOK?.Invoke(dataIsReady);
    }

    /// <summary>id/name/address/port/recommended and new/open/state/unused/place</summary>
    static ServerInfo? ReadState(string line, ref int unnumbered)
    {
        // "7/East/host/8000/1/1/2/0/4" gives port 8000, Recommend and NewService 1, State 2 and,
        // from rest[1], Index 4. Fewer than seven parts or a number that doesn't parse gives null.
        if (line.Split('/') is not [var id, var name, var ip, var portText, var recommended, var open, var stateText, .. var rest]
            || !int.TryParse(portText, out var port) || !int.TryParse(recommended, out var isNew) || !int.TryParse(stateText, out var state))
            return null;
        var server = new ServerInfo { ID = id, Name = name, IP = ip, Port = port, Recommend = isNew, NewService = isNew, State = open == "1" ? state : -1 };
        // A missing, unreadable or negative place leaves Index at 0 and gives the server the next
        // No: 0, 1, 2 in the order of such lines.
        if (rest.Length > 1 && int.TryParse(rest[1], out var index) && index >= 0)
            server.Index = index;
        else
            server.No = unnumbered++;
        return server;
    }
}

/// <summary>Asks a state server once. It lives on its socket's threads and answers on the main one.</summary>
/// <param name="completed">Gets the lines, or none without a whole answer.</param>
public sealed class ServerStateSock(int issuerId, Action<string[]?> completed) : IScocketCallee
{
    const int Query = 44;
    const int FrameHead = 8, PayloadHead = 20;

    readonly IGameSocket _socket = SocketNetwork.Current.NewSocket();
    readonly BufferData _received = new();
    bool _isAnswered;

    public bool Connect(string ip, int port)
    {
        _socket.Callee = this;
        return _socket.Connect(ip, port);
    }

    /// <summary>
    /// The flag must be set before Close, because closing leads to OnSocketClose and from there
    /// back here; without it completed would be pushed a second time.
    /// </summary>
    void Answer(string[]? lines)
    {
        if (_isAnswered)
            return;
        _isAnswered = true;
        EventAsyncHelper.Push(() => completed(lines));
        _socket.Close(EmSocketReason.EM_SOCKET_CLOSE_SELF);
    }

    void IScocketCallee.OnSocketConnected(IGameSocket sock)
    {
        var request = new ByteArray();
        foreach (var value in new[] { 0, 0, 1, 0, Query, issuerId })
            request.WriteInt(value);
        request.WriteEnd();
        sock.Send(request.m_pData.AsSpan(0, request.m_nCurPosi));
    }

    void IScocketCallee.OnSocketConnectFail(IGameSocket sock, int nErrCode, string strError) => Answer(null);
    void IScocketCallee.OnSocketClose(IGameSocket sock, EmSocketReason reason, int nErrCode) => Answer(null);

    void IScocketCallee.OnSocketReceive(IGameSocket sock, ReadOnlySpan<byte> data)
    {
        // TCP may deliver the answer in pieces, so they gather here and the head is read anew with
        // each piece until the frame is whole.
        _received.Append(data);
        if (_received.Length < FrameHead)
            return;
        var frame = _received.Content;
        var length = BinaryPrimitives.ReadInt32LittleEndian(frame);
        // The length counts the head too: 108 means 100 bytes of payload. One outside the range
        // ends the query instead of waiting for bytes that may never come.
        if (length is < FrameHead or > FrameReader.LongestMessage)
            Answer(null);
        else if (frame.Length >= length)
            Answer(Read(frame[FrameHead..length], isPacked: BinaryPrimitives.ReadInt32LittleEndian(frame[4..]) >= 1));
    }

    static string[]? Read(ReadOnlySpan<byte> payload, bool isPacked)
    {
        try
        {
            if (isPacked)
            {
                // The size comes from the received data, so it is checked before an array of that
                // size is made.
                var size = QuickLz.UnpackedSize(payload);
                if (size > PackedMessages.LargestBody)
                    return null;
                var plain = new byte[size];
                QuickLz.Unpack(payload, plain);
                payload = plain;
            }
            // Zero bytes part the lines. A payload of just 20 bytes gives an empty array, not
            // null, so the callee then clears its list and reports false.
            return payload.Length < PayloadHead ? null
                : Encoding.UTF8.GetString(payload[PayloadHead..]).Split('\0', StringSplitOptions.RemoveEmptyEntries);
        }
        catch (InvalidDataException)
        {
            return null;
        }
    }
}
