using Vela.Client.Core.Net;

namespace Vela.Client;

public enum EmListServerResult
{
    EM_RESULT_SUCCESS = 0,
    EM_RESULT_CONNECT_FAILED = 1,
    EM_RESULT_DATA_ERROR = 2,
    EM_RESULT_VERSION_ERROR = 3,
    EM_RESULT_SEND_ERROR = 4,
}

/// <summary>
/// Asks list servers which game server to use: one line there, one line back. The owner keeps the time itself.
/// </summary>
public sealed class ListServer
{
    /// <param name="strListIP">The list server that was asked.</param>
    /// <param name="strMemberAddr">The game server to use.</param>
    public delegate void FnListServerCompleted(int nReqId, EmListServerResult eResult, string strListIP, int nListPort,
        string strMemberName, string strMemberAddr, int nMemberPort, int nLoad);

    /// <summary>Which game server to use, in the language of this version.</summary>
    public const string Question = "svrlist 4";

    readonly Dictionary<int, ListServerSocket> m_requestQueue = [];
    FnListServerCompleted? m_fnCompleted;

    /// <summary>Who hears of the answers; without anyone all requests are dropped.</summary>
    public FnListServerCompleted? Complected
    {
        set
        {
            m_fnCompleted = value;
            if (value == null)
                m_requestQueue.Clear();
        }
    }

    /// <param name="nReqId">An earlier request of this number is dropped.</param>
    /// <param name="nRetry">How often a failed connection is tried again.</param>
    public bool Request(int nReqId, string strListIP, int nPort, string strRequest, int nRetry)
    {
        if (m_fnCompleted == null)
            return false;
        var socket = new ListServerSocket(strRequest, OnListCompleted) { MaxRetries = nRetry, ReqId = nReqId };
        if (!socket.Connect(strListIP, nPort))
            return false;
        m_requestQueue[nReqId] = socket;
        return true;
    }

    /// <summary>Whatever the request still brings is ignored.</summary>
    public void Cancel(int nReqId) => m_requestQueue.Remove(nReqId);

    void OnListCompleted(EmListServerResult eResult, ListServerSocket socket, string strMemberName, string strMemberAddr, int nMemberPort, int nLoad)
    {
        if (m_fnCompleted == null || m_requestQueue.GetValueOrDefault(socket.ReqId) != socket)
            return;
        if (eResult == EmListServerResult.EM_RESULT_CONNECT_FAILED && socket.Retries < socket.MaxRetries)
        {
            socket.Retries++;
            if (socket.Connect(socket.GetDestAddr(), socket.GetDestPort()))
                return;
        }
        m_requestQueue.Remove(socket.ReqId);
        m_fnCompleted(socket.ReqId, eResult, socket.GetDestAddr(), socket.GetDestPort(), strMemberName, strMemberAddr, nMemberPort, nLoad);
    }
}

/// <summary>One request. The socket lives on its own threads; its owner hears of it on the main one.</summary>
public sealed class ListServerSocket(string strRequest, ListServerSocket.FnCompleted callbackCompleted)
    : TextSock(static socket => ((ListServerSocket)socket).OnConnect(), static socket => ((ListServerSocket)socket).OnFail(),
        static (socket, line) => ((ListServerSocket)socket).OnLine(line))
{
    public delegate void FnCompleted(EmListServerResult eResult, ListServerSocket socket, string strMemberName, string strMemberAddr, int nMemberPort, int nLoad);

    public int MaxRetries { get; init; }
    public int Retries { get; set; }
    public int ReqId { get; init; }

    void OnConnect() => EventAsyncHelper.Push(() =>
    {
        if (Send(strRequest))
            return;
        callbackCompleted(EmListServerResult.EM_RESULT_SEND_ERROR, this, "", "", 0, 0);
        Disconnect();
    });

    void OnFail() => Report(EmListServerResult.EM_RESULT_CONNECT_FAILED);

    void OnLine(ValueList line)
    {
        try
        {
            Read(line);
        }
        catch (InvalidCastException) // a number where a text should be, or the other way round
        {
            Report(EmListServerResult.EM_RESULT_DATA_ERROR);
        }
        Disconnect();
    }

    // As with an address that is not marked as a text: "10.0.0.1" begins like a number and is none.
    protected override void OnUnreadableLine()
    {
        Report(EmListServerResult.EM_RESULT_DATA_ERROR);
        Disconnect();
    }

    /// <summary>Anything unknown stays without an answer.</summary>
    void Read(ValueList line)
    {
        switch (line.GetString(0, ""))
        {
            case "svrlist":
                var name = line.GetString(1, "");
                Report(name == "" ? EmListServerResult.EM_RESULT_DATA_ERROR : EmListServerResult.EM_RESULT_SUCCESS,
                    name, line.GetString(2, ""), line.GetInt32(3, 0), line.GetInt32(4, 0));
                break;
            case "version_error":
                Report(EmListServerResult.EM_RESULT_VERSION_ERROR);
                break;
            case "":
                Report(EmListServerResult.EM_RESULT_DATA_ERROR);
                break;
        }
    }

    void Report(EmListServerResult result, string name = "", string address = "", int port = 0, int load = 0) =>
        EventAsyncHelper.Push(() => callbackCompleted(result, this, name, address, port, load));
}
