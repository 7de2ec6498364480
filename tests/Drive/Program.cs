using Vela.Drive;

return args is ["--watch", .. var server] ? Watch.Run(server) : 0;
