using Vela.Client;

namespace Vela.Drive;

public sealed partial class Scenario // a role that fights by itself
{
    /// <summary>
    /// The role fights by itself for so long, and wins some experience at least every so many seconds. Where it doesn't,
    /// its last moments are told.
    /// </summary>
    [Step("hunt SECONDS [PATIENCE]")]
    void Hunt(float seconds, float patience = 45)
    {
        if (ObjectManager.mRole is { HangUp: false })
            CRoleObject.ForceHangUp();
        var (end, last, experience, nextLine, moments) = (Clock.RealTime + seconds, Clock.RealTime, PropertyOf("PlayerExp"), 0.0, new List<string>());
        while (Clock.RealTime < end)
        {
            game.Frame();
            if (PropertyOf("PlayerExp") is var now && now != experience)
            {
                (experience, last) = (now, Clock.RealTime);
                moments.Clear();
            }
            if (Clock.RealTime >= nextLine)
            {
                nextLine = Clock.RealTime + 3;
                moments.Add(TellHunt());
            }
            if (Clock.RealTime - last > patience)
                throw new StepFailed($"it has won nothing for {patience} seconds:\n           {string.Join("\n           ", moments)}");
        }
    }

    /// <summary>What client and server think of the role and its foe.</summary>
    string TellHunt()
    {
        if (ObjectManager.mRole is not { } role || game.Server.World.Players.FirstOrDefault(static p => p.HasClient) is not { } player)
            return $"{Clock.RealTime:0.0} no role";
        var target = Instance.Get<LockTargetControl>()!.LockTarget;
        var foe = player.Room?.Actors.FirstOrDefault(other => target is not null && other.Object.GetIdent() == target.mstrIdent);
        var place = role.Position;
        return $"{Clock.RealTime:0.0} at {place.X:0.0} {place.Z:0.0}, on the server {player.Place.X:0.0} {player.Place.Y:0.0}; health {player.HP}/{player.MaxHP}{(player.IsDead ? " dead" : "")}, {role.aiBehaviorType} {role.hangUpType}" +
            $"{(role.IsAutoMove ? ", on its way" : "")}{(FindRoadTool.isAutoMoving ? ", on its road" : "")}{(role.CanPlaySkill() ? "" : ", can't strike")}; " +
            (target is null ? "no foe" : $"foe {target.mConfig} at {target.Position.X:0.0} {target.Position.Z:0.0}{(target.IsDead ? " dead" : "")}, {target.mHp} health") +
            (foe is null ? "" : $"; on the server {foe.Place.X:0.0} {foe.Place.Y:0.0}, {foe.HP}/{foe.MaxHP}");
    }
}
