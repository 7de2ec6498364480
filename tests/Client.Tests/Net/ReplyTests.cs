/*
 * Tests how custom server commands reach their reply handlers. Receive sends a command through the
 * game core's normal message entry and returns the lines logged meanwhile, so handling is judged
 * by the log. The other tests look at the table of replies and at the search that fills such a
 * table from types.
 */
using Vela.Client.Core.Protocol;

namespace Vela.Client.Tests.Net;

public class ReplyTests
{
    static string[] Receive(CallbackDefine command)
    {
        using var log = new LogLines();
        var level = LogHelper.logLevel;
        // The level is shared by the whole process, so it is put back before the lines are
        // returned.
        LogHelper.logLevel = LogLevel.Debug;
        var message = new MessageServerCustom { Cmd = (int)command };
        message.Args.AddInt32(0);
        message.Args.AddInt32(0);
        message.Args.AddWideStr("maintenance at ten");
        ((GameCore)Instance.Get<Game>()!.GetCore()).OnMessage((int)EmNetId.EM_NET_MAIN, (int)GlobalServerMsg.SERVER_CUSTOM, message);
        LogHelper.logLevel = level;
        return log.Take();
    }

    [Test]
    public void CommandsAreHandledOnceWhileThereIsARole()
    {
        const CallbackDefine Command = CallbackDefine.SERVER_CUSTOMMSG_GMINFO_MESSAGE;
        string[] once = ["GM Message: maintenance at ten"];
        var first = new CRoleObject();
        first.on_add_object();
        Assert.That(Receive(Command), Is.EqualTo(once));
        first.OnRemoveObjectBefore(bImmediatelyDelete: false);
        Assert.That(Receive(Command), Is.Empty);

        new CRoleObject().on_add_object(); // goes with its scene, without a word
        var last = new CRoleObject();
        last.on_add_object();
        // Two roles have been added by now and only one line is expected, so adding a role again
        // must not double the handlers.
        Assert.That(Receive(Command), Is.EqualTo(once));
        last.OnRemoveObjectBefore(bImmediatelyDelete: false);
    }

    [Test]
    public void ACommandWithoutAHandlerIsNotedOnce()
    {
        Assert.That(Receive(CallbackDefine.SERVER_CUSTOMMSG_DELAY_TIME), Is.EqualTo(new[] { "nobody handles the server's command 11 SERVER_CUSTOMMSG_DELAY_TIME" }));
        Assert.That(Receive(CallbackDefine.SERVER_CUSTOMMSG_DELAY_TIME), Is.Empty);
    }

    /// <summary>
    /// Two handlers with equal Id, Sub and Order would have nothing to rank them. A failure lists
    /// the names of such handlers together.
    /// </summary>
    [Test]
    public void HandlersThatShareACommandHaveAnOrder() =>
        Assert.That(ServerCustom.Replies.GroupBy(reply => (reply.Id, reply.Sub, reply.Order)).Where(same => same.Count() > 1)
            .Select(same => string.Join(", ", same.Select(reply => reply.Handler.Name))), Is.Empty);

    static class Odd
    {
        /// <summary>
        /// Has the parameters a handler needs; OnMisfit takes a string in place of the list and
        /// lacks the context.
        /// </summary>
        [Reply(CallbackDefine.SERVER_CUSTOMMSG_GMINFO_MESSAGE)]
        static void OnFit(int id, ValueList args, object? context) { }

        [Reply(CallbackDefine.SERVER_CUSTOMMSG_GMINFO_MESSAGE)]
        static void OnMisfit(int id, string text) { }
    }

    [Test]
    public void AHandlerThatCannotBeCalledIsNamedAndLeftOut()
    {
        // Opened before Find, since the line about the misfit is written during the search.
        using var log = new LogLines();
        Assert.That(ServerCustom.Find([typeof(Odd)]).Select(static reply => reply.Handler.Name), Is.EqualTo(new[] { "OnFit" }));
        Assert.That(log.Take(), Has.One.Contains("Odd.OnMisfit"));
    }
}
